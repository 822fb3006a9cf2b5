#pragma once
#include "engine/draw/drawable.h"
#include "engine/store/text_asset.h"

namespace pugi {
class xml_node;
}

namespace turnsong {
using namespace engine;

// Shows makers what is in a texture atlas: the frames that its XML lists, one after the other.
class VeskSpriteConverter : public Component {
public:
    // set in the scene
    Ref<Sprite> spriteRenderer;
    std::shared_ptr<Picture> texture;
    std::shared_ptr<TextAsset> textAsset;
    float animTime = 0.1f; // seconds that a frame is seen

    void Play(); // begins anew

    // Of frames that begin at the same pixel, the first. They stand on the middle of their lower edge.
    static std::vector<std::shared_ptr<Picture>> Convert(const Picture& texture, const std::string& xml);

    static std::string GetAttribute(const pugi::xml_node&, const std::string& name, const std::string& fallback);
    static float GetFloatAttribute(const pugi::xml_node&, const std::string& name, float fallback);
    static bool HasAttribute(const pugi::xml_node&, const std::string& name);

protected:
    void Start() override { Play(); }

private:
    Routine ShowFrames();

    Routine running;

    FIELDS(VeskSpriteConverter, Component, spriteRenderer, texture, textAsset, animTime)
    OPERATIONS(Play)
};

}
