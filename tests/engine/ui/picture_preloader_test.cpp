#include "engine/base/register.h"
#include "engine/scene/template.h"
#include "engine/ui/picture_preloader.h"
#include "screen.h"

using namespace engine;

namespace {

class Slides : public Component {
public:
    std::vector<std::shared_ptr<Picture>> pictures;
    std::shared_ptr<Template> other;

    FIELDS(Slides, Component, pictures, other)
};
REGISTER(Slides)

class PreloadedPictures : public Screen {
protected:
    static std::shared_ptr<Picture> Square() { return MakePictureFromSvg(R"(<svg width="300" height="300"/>)"); }

    // The largest scale at which the picture is found, in screen pixels per design pixel; 0 if it isn't found.
    float ScaleOf(const std::shared_ptr<Picture>& picture) {
        PicturePreloader ahead;
        ahead.Find(game.root);
        float largest = 0;
        for (const PictureSize& one : ahead.pictures)
            if (one.picture == picture) largest = std::max(largest, one.scale);
        return largest;
    }
};

}

TEST_F(PreloadedPictures, HaveTheSizeOfTheirRectangleEvenIfItIsInactiveOrScaledTo0) {
    auto* image = Put<Image>(canvas, {}, {150, 150});
    image->picture = Square();
    image->object->scale = {0, 0, 1};
    image->object->SetActive(false);
    EXPECT_NEAR(ScaleOf(image->picture), 0.5f, 0.01f);
    image->border = {20, 20}; // corners keep their size
    EXPECT_NEAR(ScaleOf(image->picture), 1, 0.01f);
}

TEST_F(PreloadedPictures, TakeTheScaleOfALargePanelIntoAccount) {
    auto* image = Put<Image>(canvas, {}, {15000, 15000});
    image->picture = Square();
    image->object->scale = {0.009f, 0.009f, 1};
    EXPECT_NEAR(ScaleOf(image->picture), 0.45f, 0.01f);
}

TEST_F(PreloadedPictures, AreFoundThroughFieldsAndTemplates) {
    auto* image = Put<Image>(canvas, {}, {600, 600});
    image->picture = Square();
    auto* slides = image->object->Add<Slides>();
    slides->pictures = {image->picture, Square()};
    slides->other = std::make_shared<Template>();
    slides->other->object = std::make_unique<Object>("inner");
    auto* inner = slides->other->object->Add<Slides>();
    inner->other = std::make_shared<Template>();
    inner->other->object = std::make_unique<Object>("innermost");
    auto* sprite = inner->other->object->Add<Sprite>();
    sprite->picture = Square();
    sprite->size = {900, 900};
    EXPECT_NEAR(ScaleOf(slides->pictures[1]), 2, 0.01f);
    EXPECT_NEAR(ScaleOf(sprite->picture), 3, 0.01f);
}
