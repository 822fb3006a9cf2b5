#pragma once
#include "engine/base/math.h"
#include "engine/base/ref.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// Reflection. A class lists its fields and operations once. The list is used to read scene files and data assets, to
// copy components, for messages to and from servers, and to call operations by name.
namespace engine {

struct Type;
class Asset;
struct Describing;
using AssetPtr = std::shared_ptr<Asset>;

// The constant argument that a scene passes to an operation. An operation that accepts several types takes an Argument,
// and checks what it holds.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Link, AssetPtr>;

// Visits every value of a record, to read it from a file, to write it, or to redirect its links.
class Visitor {
public:
    virtual ~Visitor() = default;
    virtual void Visit(bool&) = 0;
    virtual void Visit(int&) = 0;
    virtual void Visit(std::int64_t&) = 0;
    virtual void Visit(float&) = 0;
    virtual void Visit(double&) = 0;
    virtual void Visit(std::string&) = 0;
    virtual void Visit(int& value, std::span<const std::string_view> names) = 0; // an enum
    virtual void Visit(Color&) = 0;
    virtual void Visit(std::span<float> vector) = 0;
    virtual void Visit(Link&, bool (*fits)(Thing&)) = 0;
    virtual void Visit(AssetPtr&, const Type& wanted, bool (*fits)(Asset&)) = 0;
    virtual void Visit(Argument&) = 0;
    virtual void Visit(const Type&, void* record) = 0;
    virtual std::size_t Begin(std::size_t size) = 0; // starts a list of this size; returns its new size
    virtual void Item(std::size_t index) = 0;
    virtual void End() = 0;
};

// How to visit and copy values of one type.
struct Kind {
    void (*visit)(Visitor&, void* value);
    void (*copy)(void* to, const void* from);
    bool hasLinks;
};

struct Field {
    std::string name;
    std::size_t offset;
    const Kind* kind;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

struct Operation {
    std::string_view name;
    void (*call)(void* self, const Argument&);
    std::string (*wanted)(const Argument&); // the type that `call` needs instead of this argument, or "" if it fits

    std::string Fault(const Argument&) const; // why `call` can't use this argument, or ""
};

// The steps of a frame that a component takes part in.
enum StepKind : std::uint8_t { FIXED_STEP = 1, FRAME_STEP = 2, LATE_STEP = 4 };

struct Type {
    std::string_view name;
    const Type* base = nullptr;
    std::uint8_t steps = 0;     // bits of StepKind
    Thing* (*make)() = nullptr; // creates an instance; null if the class is abstract or isn't a Thing
    std::vector<Field> fields;  // the base class's fields come first
    std::vector<Operation> operations;
    std::vector<const Type*> (*needs)() = nullptr; // see NEEDS

    const Operation* FindOperation(std::string_view name) const;
    const Field* FindField(std::string_view name) const;
    std::vector<const Type*> Needs() const; // components that this class and its bases need
    bool Is(const Type& other) const;       // true if this type is `other` or derived from it
};

const Type* FindType(std::string_view name);
std::vector<const Type*> AllTypes(); // sorted by name
void RegisterType(const Type&);

struct NoBase {};

#define ENGINE_PARENS ()
#define ENGINE_X1(...) ENGINE_X2(ENGINE_X2(ENGINE_X2(ENGINE_X2(__VA_ARGS__))))
#define ENGINE_X2(...) ENGINE_X3(ENGINE_X3(ENGINE_X3(ENGINE_X3(__VA_ARGS__))))
#define ENGINE_X3(...) ENGINE_X4(ENGINE_X4(ENGINE_X4(ENGINE_X4(__VA_ARGS__))))
#define ENGINE_X4(...) __VA_ARGS__
#define ENGINE_EACH(m, ...) __VA_OPT__(ENGINE_X1(ENGINE_EACH_(m, __VA_ARGS__)))
#define ENGINE_EACH_(m, a, ...) m(a) __VA_OPT__(ENGINE_AGAIN ENGINE_PARENS(m, __VA_ARGS__))
#define ENGINE_AGAIN() ENGINE_EACH_

// Put this once at the end of a class. It lists the fields that files can set and that are copied with an object. The
// class also needs REGISTER(Class) in its source file.
#define FIELDS(Class, Base, ...)          \
    friend struct engine::Describing;     \
    using ItsBase = Base;                 \
                                          \
public:                                   \
    static const engine::Type& ItsType(); \
                                          \
private:                                  \
    template<class List> void ListFields(List&& take_) { take_(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); }

// Put this after FIELDS. It lists the functions that event lists, buttons, animation events and the debug console can
// call by name.
#define OPERATIONS(...)                                                        \
    template<class Self, class List> static void ListOperations(List&& list) { \
        ENGINE_EACH(ENGINE_OPERATION, __VA_ARGS__)                             \
    }
#define ENGINE_OPERATION(name) list.template operator()<&Self::name>(#name);

// Lists other components that must be on the same object: NEEDS(Button, RectArea). If a scene or template lacks one,
// that is logged when its file is read, and this component is left out.
#define NEEDS(...) \
    static std::vector<const engine::Type*> ListNeeds() { return {ENGINE_EACH(ENGINE_NEED, __VA_ARGS__)}; }
#define ENGINE_NEED(Class) &Class::ItsType(),

// Put this after an enum whose values count up from 0. Files can then write them by name.
#define NAMED_VALUES(Enum, ...)                                                              \
    inline std::span<const std::string_view> NamesOf(Enum) {                                 \
        static constexpr std::string_view names[] = {ENGINE_EACH(ENGINE_NAME, __VA_ARGS__)}; \
        return names;                                                                        \
    }
#define ENGINE_NAME(name) #name,

}
