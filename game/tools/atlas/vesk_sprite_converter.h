#pragma once
#include "engine/draw/drawable.h"
#include "engine/store/text_asset.h"

namespace pugi {
class xml_node;
}

namespace turnsong {
using namespace engine;

// Previews a texture atlas for content authors: shows the frames that its XML lists, one after the other.
class VeskSpriteConverter : public Component {
public:
    // set in the scene
    Ref<Sprite> spriteRenderer;
    std::shared_ptr<Picture> texture;
    std::shared_ptr<TextAsset> textAsset;
    float animTime = 0.1f; // seconds for each frame

    void Play(); // starts from the first frame

    // Returns the frames of the atlas. Of frames that start at the same pixel, only the first one is kept.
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
