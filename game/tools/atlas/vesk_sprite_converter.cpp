#include "game/tools/atlas/vesk_sprite_converter.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include <pugixml.hpp>
#include <set>

namespace turnsong {

void VeskSpriteConverter::Play() {
    running.Stop();
    running = StartRoutine(ShowFrames());
}

Routine VeskSpriteConverter::ShowFrames() {
    if (!spriteRenderer || !texture || !textAsset) co_return;
    spriteRenderer->pivot = {0.5f, 0};
    for (const auto& frame : Convert(*texture, textAsset->text)) {
        spriteRenderer->picture = frame;
        co_yield WaitSeconds(animTime);
    }
}

std::vector<std::shared_ptr<Picture>> VeskSpriteConverter::Convert(const Picture& texture, const std::string& xml) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_string(xml.c_str());
    if (!result) LogError("{}: its list of frames is no XML: {}", texture.name, result.description());

    std::vector<std::shared_ptr<Picture>> frames;
    std::set<std::pair<float, float>> begins;
    for (const pugi::xpath_node& found : document.select_nodes("//SubTexture")) {
        const pugi::xml_node node = found.node();
        const std::string name = GetAttribute(node, "name", "");
        LogInfo("{}", name);
        const Vec2 from{GetFloatAttribute(node, "x", 0), GetFloatAttribute(node, "y", 0)};
        if (!begins.emplace(std::trunc(from.x), std::trunc(from.y)).second) continue;
        const Vec2 size{GetFloatAttribute(node, "width", 0), GetFloatAttribute(node, "height", 0)}, to = from + size;
        const bool isInside = from.x >= 0 && from.y >= 0 && to.x <= texture.size.x && to.y <= texture.size.y;
        if (isInside && size.x > 0 && size.y > 0) frames.push_back(texture.Cut({from, to}));
        else LogWarning("{}: frame {} isn't in the picture", texture.name, name);
    }
    return frames;
}

std::string VeskSpriteConverter::GetAttribute(const pugi::xml_node& node, const std::string& name,
                                              const std::string& fallback) {
    return node.attribute(name.c_str()).as_string(fallback.c_str());
}

float VeskSpriteConverter::GetFloatAttribute(const pugi::xml_node& node, const std::string& name, float fallback) {
    return float(ReadNumber(GetAttribute(node, name, "")).value_or(fallback));
}

bool VeskSpriteConverter::HasAttribute(const pugi::xml_node& node, const std::string& name) {
    return !node.attribute(name.c_str()).empty();
}

REGISTER(VeskSpriteConverter)

}
