#include "engine/base/service.h"
#include "engine/device/placeholder/placeholder_ads.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/scene/game.h"
#include "engine/ui/controls.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(PlaceholderAds, AreSeenAndEndAsThePlayerChooses) {
    Clock clock;
    Input input;
    const Provide<Input> providedInput(input);
    Game game(clock);
    const Provide<Game> providedGame(game);
    game.root.AddNew("camera")->Add<Camera>();
    PlaceholderAds ads;
    std::vector<AdEnd> ends;
    const auto show = [&](AdKind kind) {
        ads.Show(kind, {nullptr, [&](AdEnd end) { ends.push_back(end); }});
        game.Frame(0.02);
    };
    const struct {
        AdKind kind;
        const char* choice;
        AdEnd end;
    } cases[] = {
        {AdKind::Rewarded, "Watched to the end", AdEnd::Earned},
        {AdKind::Rewarded, "Left early", AdEnd::Skipped},
        {AdKind::Interstitial, "Closed", AdEnd::Closed},
        {AdKind::AppOpen, "It fails", AdEnd::Failed},
    };
    for (const auto& c : cases) {
        show(c.kind);
        EXPECT_TRUE(ends.empty());
        game.Find(c.choice)->Get<Button>()->Click();
        EXPECT_EQ(ends, std::vector{c.end});
        ends.clear();
        game.Frame(0.02);
        EXPECT_FALSE(game.Find("ad"));
    }
    show(AdKind::Banner);
    EXPECT_EQ(ends, std::vector{AdEnd::Closed});
    EXPECT_GT(ads.BannerHeight(), 0);
    ads.HideBanner();
    EXPECT_EQ(ads.BannerHeight(), 0);
    game.Close();
}
