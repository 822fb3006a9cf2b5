#include "engine/scene/template.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/scene/event_list.h"
#include "engine/scene/exchange.h"
#include "engine/store/resources.h"
#include <algorithm>
#include <cctype>

namespace engine {

REGISTER(Template)

namespace {

// Limits, because templates can be downloaded, and small ones can grow to any size by using each other repeatedly.
constexpr int MAX_THINGS = 200'000; // objects and components
constexpr int MAX_LEVELS = 500;     // how deep objects can be nested

std::vector<std::string> beingRead; // templates that are being read, each used by the one before; finds loops

struct Extent {
    int things = 0, levels = 0;
};

Extent ExtentOf(const Object& object) {
    Extent all{1 + int(object.components.size()), 0};
    for (const auto& child : object.children) {
        const Extent below = ExtentOf(*child);
        all = {all.things + below.things, std::max(all.levels, below.levels)};
    }
    return {all.things, all.levels + 1};
}

// Reads in two passes: first all objects and components, then the fields, whose links may lead anywhere.
class ObjectReader {
public:
    explicit ObjectReader(const std::string& path) : path(path) {}

    std::unique_ptr<Object> Read(const Json& json) {
        auto top = Build(json, "");
        root = top.get();
        RemoveComponentsWithUnmetNeeds();
        for (const Pending& fields : pending) Fill(fields);
        return top;
    }

private:
    struct Pending {
        Component* component;
        const Json* json;
        std::string place;
    };

    void Fault(const std::string& place, const std::string& what) { LogError("{}{}: {}", path, place, what); }

    std::unique_ptr<Object> Build(const Json& json, const std::string& place) {
        std::unique_ptr<Object> object;
        if (json.is_object() && json.contains("template")) object = PlaceTemplate(json["template"], place);
        if (!object) {
            MakeRoomFor({1, 1});
            object = std::make_unique<Object>();
        }
        Apply(json, *object, place);
        return object;
    }

    std::unique_ptr<Object> PlaceTemplate(const Json& name, const std::string& place) {
        const std::string path = name.is_string() ? name.get<std::string>() : "";
        if (std::ranges::find(beingRead, path) != beingRead.end()) throw std::runtime_error("it contains itself");
        const auto found = The<Resources>().Find<Template>(path);
        if (found) {
            MakeRoomFor(ExtentOf(*found->object));
            return Clone(*found->object);
        }
        Fault(place + "/template", "there is no Template " + path);
        return nullptr;
    }

    void MakeRoomFor(Extent more) {
        things += more.things;
        if (things > MAX_THINGS) throw std::runtime_error("it has too many objects and components");
        if (level + more.levels > MAX_LEVELS) throw std::runtime_error("it is nested too deep");
    }

    void Apply(const Json& json, Object& object, const std::string& place) {
        if (!json.is_object()) return Fault(place, "is no object");
        for (const auto& [key, value] : json.items()) {
            const std::string here = place + "/" + key;
            if (std::isupper(static_cast<unsigned char>(key[0]))) AddComponent(key, value, object, here);
            else if (key == "children") ApplyChildren(value, object, here);
            else if (key != "template") SetPart(key, value, object, here);
        }
    }

    void SetPart(const std::string& key, const Json& value, Object& object, const std::string& place) {
        if (key == "name" && value.is_string()) object.name = value;
        else if (key == "tag" && value.is_string()) object.tag = value;
        else if (key == "layer" && value.is_string()) object.layer = LayerNamed(value.get<std::string>());
        else if (key == "isActive" && value.is_boolean()) object.SetActive(value);
        else if (key == "position") object.position = ReadVector(value, object.position, place);
        else if (key == "rotation" && value.is_number()) object.rotation.z = value;
        else if (key == "rotation") object.rotation = ReadVector(value, object.rotation, place);
        else if (key == "scale" && value.is_number()) object.scale = {value, value, 1};
        else if (key == "scale") object.scale = ReadVector(value, object.scale, place);
        else Fault(place, "is no field of an object, or has the wrong type");
    }

    Vec3 ReadVector(const Json& value, Vec3 vector, const std::string& place) {
        float* parts[] = {&vector.x, &vector.y, &vector.z};
        const bool isFine = value.is_array() && value.size() <= 3 &&
                            std::ranges::all_of(value, [](const Json& part) { return part.is_number(); });
        if (!isFine) Fault(place, "is no list of two or three numbers");
        else
            for (std::size_t i = 0; i < value.size(); ++i) *parts[i] = value[i].get<float>();
        return vector;
    }

    // The key is "Sprite", "Sprite 2" for a second one on the same object, or "GlowingSprite instead of Sprite".
    void AddComponent(const std::string& key, const Json& value, Object& object, const std::string& place) {
        static constexpr std::string_view INSTEAD = " instead of ";
        const std::size_t space = key.find(' ');
        const Type* type = FindType(std::string_view(key).substr(0, space));
        if (!type || !type->make || !type->Is(TypeOf<Component>())) return Fault(place, "is no component");
        if (space != key.npos && key.compare(space, INSTEAD.size(), INSTEAD) == 0)
            ExchangeComponent(std::string_view(key).substr(space + INSTEAD.size()), *type, object, place);
        const auto number = space == key.npos ? 1 : ReadInteger(std::string_view(key).substr(space + 1)).value_or(1);
        const auto isSame = [&](const auto& component) { return component->type == type; };
        std::int64_t seen = 0;
        Component* component = nullptr;
        for (const auto& one : object.components)
            if (isSame(one) && ++seen == number) component = one.get();
        if (!component) {
            MakeRoomFor({1, 0});
            component = object.Add(*type);
        }
        pending.push_back({component, &value, place});
    }

    void ExchangeComponent(std::string_view name, const Type& next, Object& object, const std::string& place) {
        const auto isOld = [&](const auto& one) { return one->type->name == name && next.Is(*one->type); };
        const auto old = std::ranges::find_if(object.components, isOld);
        if (old == object.components.end()) return Fault(place, "can only replace a component that it derives from");
        Component* gone = old->get();
        Component& made = Exchange(*gone, next);
        for (Pending& one : pending)
            if (one.component == gone) one.component = &made;
    }

    void ApplyChildren(const Json& list, Object& object, const std::string& place) {
        if (!list.is_array()) return Fault(place, "is no list");
        const std::size_t countOfTemplate = object.children.size();
        ++level;
        for (std::size_t i = 0; i < list.size(); ++i) {
            const std::string here = place + "/" + std::to_string(i);
            const auto name = list[i].is_object() ? list[i].find("name") : list[i].end();
            Object* known = nullptr;
            for (std::size_t k = 0; k < countOfTemplate && name != list[i].end(); ++k)
                if (*name == object.children[k]->name) known = object.children[k].get();
            if (known) Apply(list[i], *known, here);
            else object.Add(Build(list[i], here));
        }
        --level;
    }

    void RemoveComponentsWithUnmetNeeds() {
        std::erase_if(pending, [this](const Pending& one) {
            const auto isLacking = [&](const Type* needed) {
                return std::ranges::none_of(one.component->object->components,
                                            [&](const auto& other) { return other->type->Is(*needed); });
            };
            const auto needs = one.component->type->Needs();
            const auto lacking = std::ranges::find_if(needs, isLacking);
            if (lacking == needs.end()) return false;
            Fault(one.place, "needs a " + std::string((*lacking)->name) + " on the same object");
            one.component->DestroyNow();
            return true;
        });
    }

    void Fill(const Pending& fields) {
        JsonContext context;
        context.place = path + fields.place;
        context.link = [&](const std::string& name, bool (*fits)(Thing&)) {
            return FindLink(*fields.component->object, name, fits);
        };
        context.asset = [&](const std::string& name, const Type& wanted) {
            return The<Resources>().FindOrStandIn(name, wanted, path + fields.place);
        };
        context.fault = [](const Type& type, void* record) {
            return &type == &TypeOf<Call>() ? static_cast<const Call*>(record)->Fault() : "";
        };
        for (const std::string& fault :
             ReadTree(*fields.json, *fields.component->type, BeginOf(*fields.component), context, true))
            Fault(fields.place, fault);
    }

    Thing* FindLink(Object& from, const std::string& name, bool (*fits)(Thing&)) {
        if (name == ".") return Fitting(&from, fits);
        if (name.starts_with("/")) return Fitting(root->Child(std::string_view(name).substr(1)), fits);
        if (Object* below = from.Child(name)) return Fitting(below, fits);
        std::vector<Object*> named;
        CollectNamed(*root, name, named);
        return named.size() == 1 ? Fitting(named[0], fits) : nullptr;
    }

    static void CollectNamed(Object& object, std::string_view path, std::vector<Object*>& found) {
        if (object.name == path.substr(0, path.find('/'))) {
            const std::size_t slash = path.find('/');
            if (Object* end = slash == path.npos ? &object : object.Child(path.substr(slash + 1))) found.push_back(end);
        }
        for (const auto& child : object.children) CollectNamed(*child, path, found);
    }

    static Thing* Fitting(Object* object, bool (*fits)(Thing&)) {
        if (!object || fits(*object)) return object;
        for (const auto& component : object->components)
            if (fits(*component)) return component.get();
        return nullptr;
    }

    const std::string& path;
    Object* root = nullptr;
    std::vector<Pending> pending;
    int things = 0, level = 0;
};

AssetMaker ReadTemplate(const AssetFile& file) {
    return [tree = file.Tree()](const std::string& path) {
        auto made = std::make_shared<Template>();
        beingRead.push_back(path);
        try {
            made->object = ObjectReader(path).Read(*tree);
        } catch (...) {
            beingRead.pop_back();
            throw;
        }
        beingRead.pop_back();
        if (made->object->name.empty()) made->object->name = path.substr(path.rfind('/') + 1);
        return made;
    };
}

READER(Template, ReadTemplate, ".json")

}

bool HasComponent(const Template& any, std::string_view part) {
    const Type* needed = FindType(part);
    const auto isIt = [needed](const auto& component) { return component->type->Is(*needed); };
    const bool isThere = needed && std::ranges::any_of(any.object->components, isIt);
    if (!isThere) LogError("{} has no {}", any.name, part);
    return isThere;
}

std::unique_ptr<Object> ReadObject(std::string_view text, const std::string& path) {
    Json json;
    try {
        json = ParseJson(text);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
    return ObjectReader(path).Read(json);
}

Object* Instantiate(const std::string& path, Object* parent) {
    const auto found = The<Resources>().Find<Template>(path);
    if (!found) throw std::runtime_error("there is no template " + path);
    return Instantiate(*found->object, parent);
}

}
