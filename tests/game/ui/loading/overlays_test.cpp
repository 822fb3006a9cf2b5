#include "game/ui/loading/alpha_loading.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/loading/scene_loading_icon.h"
#include "game/ui/loading/small_loading_ui.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(SceneLoading, CountsUpAndStopsShortOfTheEnd) {
    Stage stage;
    SceneLoading& overlay = SceneLoading::Instance();
    const auto percent = [&] { return std::stoi(overlay.loadingText->text); };
    overlay.StartLoading();
    stage.Run(0.5);
    EXPECT_GT(percent(), 5);
    EXPECT_LT(percent(), 70);
    stage.Run(10);
    EXPECT_EQ(percent(), 99);
    overlay.StartLoading();
    EXPECT_EQ(percent(), 0) << "from the first frame on";
    stage.Frame();
    overlay.EndLoading();
    stage.Frame();
    EXPECT_EQ(percent(), 100);
    stage.Run(0.3);
    EXPECT_FALSE(overlay.content->IsActive());
}

TEST(SceneLoading, CanBeSkippedIfItHasAButtonForIt) {
    Stage stage;
    SceneLoading& overlay = SceneLoading::Instance();
    int skipped = 0;
    for (const bool ends : {false, true}) {
        overlay.StartLoading();
        overlay.ShowCustomLoadingTextWithSkipButton("Loading songs", {ForEver(), [&] { ++skipped; }}, ends);
        stage.Run(21);
        EXPECT_FALSE(stage.Logged("covered")) << "with a skip button it may stay long, so there is no warning";
        EXPECT_EQ(overlay.loadingText->text, "Loading songs");
        stage.Tap("skip");
        stage.Run(0.3);
        EXPECT_EQ(overlay.content->IsActive(), !ends);
    }
    EXPECT_EQ(skipped, 2);
}

TEST(SceneLoading, AsksBeforeADownloadIsSkippedUnlessItHasEnded) {
    Stage stage;
    SceneLoading& overlay = SceneLoading::Instance();
    const auto isAsked = [&] { return stage.Has<Button>("button 2"); };
    int skipped = 0;
    const auto begin = [&] {
        overlay.StartLoading();
        overlay.OfferToSkipDownload("Loading songs", {ForEver(), [&] { ++skipped; }});
        stage.Tap("skip");
        stage.Run(0.5);
        EXPECT_TRUE(isAsked());
    };
    begin();
    stage.Tap("button 2");
    EXPECT_EQ(skipped, 1);

    begin();
    overlay.EndLoading();
    EXPECT_FALSE(isAsked()) << "the download has ended";
    stage.Tap("skip");
    EXPECT_FALSE(isAsked()) << "the download had ended before the tap";

    begin();
    CommonPopup::ins->Show("", "Something else", {{"On", {}}, {"Back", {}}}, false);
    overlay.EndLoading();
    EXPECT_TRUE(isAsked()) << "this is another question, which nobody has answered yet";
}

TEST(SceneLoading, TheBackKeyAsksWhetherToSkipTheDownload) {
    Stage stage;
    SceneLoading::Instance().StartLoading();
    SceneLoading::Instance().OfferToSkipDownload("Loading songs", {});
    stage.app.input.PressKey(Key::Back);
    stage.Run(0.5);
    EXPECT_TRUE(stage.Has<Button>("button 2"));
}

TEST(AlphaLoading, FadesAndIsGone) {
    Stage stage;
    AlphaLoading::StartLoading(0.5f);
    stage.Run(0.55);
    EXPECT_FLOAT_EQ(stage.Find<AlphaLoading>()->bg->color.a, 1);
    AlphaLoading::EndLoading(0.5f);
    stage.Run(0.25);
    EXPECT_LT(stage.Find<AlphaLoading>()->bg->color.a, 0.9f);
    stage.Run(0.4);
    EXPECT_FALSE(stage.Has<AlphaLoading>());

    AlphaLoading::StartLoading(0.5f);
    stage.Find<AlphaLoading>()->maxTimeDestroy = 2;
    stage.Run(3);
    EXPECT_FALSE(stage.Has<AlphaLoading>()) << "it is removed after its maximum time";

    AlphaLoading::StartLoading(0.5f);
    AlphaLoading::EndLoading(0.5f);
    stage.clock.scale = 0;
    stage.Run(0.6);
    EXPECT_FALSE(stage.Has<AlphaLoading>()) << "it ends during a pause, too, and doesn't cover the pause menu";
    stage.clock.scale = 1;

    AlphaLoading::StartLoading(0.5f);
    stage.clock.scale = 0;
    AlphaLoading::EndLoading(0.5f);
    stage.Frame();
    EXPECT_FALSE(stage.Has<AlphaLoading>()) << "during a pause it disappears without a fade";
}

TEST(SceneLoadingIcon, PopsItsIconsInAndOut) {
    Stage stage;
    SceneLoadingIcon& overlay = SceneLoadingIcon::Instance();
    const auto shown = [&] {
        return std::ranges::count_if(overlay.loadingImage, [](const Ref<Image>& icon) {
            return icon->object->IsActiveInTree() && icon->object->scale.x > 0.5f;
        });
    };
    overlay.StartLoading();
    stage.Run(0.1);
    EXPECT_TRUE(shown() > 0 && shown() < 4);
    stage.Run(0.3);
    EXPECT_EQ(shown(), 4);
    stage.Tap({0.5f, 0.1f});
    stage.Run(0.1);
    EXPECT_EQ(shown(), 3);
    overlay.EndLoading();
    stage.Run(0.5);
    EXPECT_FALSE(overlay.content->IsActive());
}

TEST(SmallLoadingUI, ShowsItsBackgroundOnlyWhenAsked) {
    Stage stage;
    SmallLoadingUI::ShowLoading(true);
    EXPECT_TRUE(stage.Has<Image>("background"));
    SmallLoadingUI::ShowLoading(false);
    EXPECT_FALSE(stage.Has<Image>("background"));
    EXPECT_TRUE(stage.Has<SmallLoadingUI>());
    SmallLoadingUI::HideLoading();
    EXPECT_FALSE(stage.Has<SmallLoadingUI>());
}

}
