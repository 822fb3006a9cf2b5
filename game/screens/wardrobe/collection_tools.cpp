#include "game/screens/wardrobe/collection_tools.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "game/assets/asset_source.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/stage/character_gif.h"
#include "game/ui/widgets/show_animation.h"
#include <filesystem>

namespace turnsong {

REGISTER(CustomObjectCollectionManagerTool)
REGISTER(CharacterDataUnitTest)

// ---- pictures of health bars

constexpr const char* resources = "content/"; // in the source tree, which must be the working directory
constexpr int avatarWidth = 900, avatarHeight = 340;

void CustomObjectCollectionManagerTool::MakeListHealthBarAvatar() {
    EnsureResourceFolders("healthbars");
    StartRoutine(MakeAvatarsRoutine(listHealthBars, std::string(resources) + "healthbars/avatars/"));
}

void CustomObjectCollectionManagerTool::EnsureResourceFolders(const std::string& folder) {
    for (const char* inner : {"items", "prefabs", "avatars"})
        std::filesystem::create_directories(resources + folder + "/" + inner);
}

Routine CustomObjectCollectionManagerTool::MakeAvatarsRoutine(ResourceCollectionPtr bars, std::string folder) {
    hudContainer->SetActive(false);
    for (const ResourcePtr& one : bars->collection) {
        LogInfo("Start make avatar for object :: {}", one->id);
        for (Routine load = one->LoadModel(this); load.Step();) {
            const auto* found = load.As<AssetLoadResult>();
            const auto* original = found ? found->As<Template>() : nullptr;
            if (!original) {
                co_yield load.Value();
                continue;
            }
            const Ref<Object> shown = Instantiate(*original->object, object);
            if (auto* animation = shown->Get<ShowAnimation>()) animation->DestroyNow();
            shown->position = {};
            shown->scale = {1, 1, 1};
            shown->SetActive(true);
            if (auto* bar = shown->Get<HealthBar>()) bar->Init();
            co_yield WaitSeconds(1); // until its animation has ended
            co_yield Capture(shown, folder + one->id + ".png", avatarWidth, avatarHeight);
            LogInfo("Make avatar for {} COMPLETED!", one->id);
            shown->DestroyNow();
        }
    }
    hudContainer->SetActive(true);
}

// Sets the transparency of a pixel that was drawn over black. `overWhite` is the same pixel, drawn over white: the more
// transparent it is, the more white shows through.
static void CutOut(std::uint8_t* pixel, const std::uint8_t* overWhite) {
    const int alpha = 255 - std::max(0, overWhite[1] - pixel[1]);
    for (int i = 0; alpha > 0 && i < 3; ++i) pixel[i] = std::uint8_t(std::min(255, pixel[i] * 255 / alpha));
    pixel[3] = std::uint8_t(alpha);
}

static Image32 TakePictureOver(Camera& camera, Color background) {
    camera.background = background;
    return The<Renderer>().TakePicture(The<Game>());
}

Routine CustomObjectCollectionManagerTool::Capture(Ref<Object> shown, std::string file, int width, int height) {
    co_yield FrameEnd();
    if (The<Renderer>().Width() < width) {
        LogError("{} needs a screen that is {} pixels wide: --size 1080x1920", file, width);
        co_return;
    }
    Camera& camera = Camera::Of(shown->layer);
    Image32 screen = TakePictureOver(camera, {0, 0, 0, 1});
    const Image32 overWhite = TakePictureOver(camera, {1, 1, 1, 1});
    const Vec2 middle = camera.ToScreen(shown->WorldPosition());
    const int left = int(middle.x) - width / 2, top = screen.height - int(middle.y) - height / 2;
    Image32 picture{width / 2 * 2, height / 2 * 2, {}};
    picture.pixels.resize(std::size_t(picture.width) * picture.height * 4);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const int fromX = left + x, fromY = top + y;
            if (fromX < 0 || fromY < 0 || fromX >= screen.width || fromY >= screen.height) continue;
            const std::size_t from = (std::size_t(fromY) * screen.width + fromX) * 4;
            CutOut(&screen.pixels[from], &overWhite.pixels[from]);
            std::copy_n(&screen.pixels[from], 4, &picture.pixels[(std::size_t(y) * picture.width + x) * 4]);
        }
    WritePng(picture, file);
}

// ---- singers

void CharacterDataUnitTest::CheckAllCharacters() {
    for (const auto& character : listCharacters)
        if (character) CheckCharacter(*character->object);
    if (!listCharacters.empty()) return;
    for (const Character* character : object->game->FindAll<Character>()) CheckCharacter(*character->object);
}

void CharacterDataUnitTest::CheckCharacter(const Object& character) {
    LogInfo("START Checking character {}", character.name);
    const auto* singer = character.Get<Character>();
    if (!singer) return LogError("{} :: thieu class Character", character.name);
    const bool needsAnimator = !character.Get<CharacterGif>();
    const auto* moves = singer->animator ? singer->animator->controller.get() : nullptr;
    const AnimatorState* idle = moves ? moves->Find("idle") : nullptr;
    if (needsAnimator && !(idle && idle->clip)) LogError("{} :: Character thieu idleClip", character.name);
    if (!singer->iconDie) LogError("{} :: Character thieu iconDie", character.name);
    if (!singer->icon) LogError("{} :: Character thieu icon", character.name);
    if (needsAnimator && !singer->animator) LogError("{} :: Character thieu animator", character.name);
    const std::string& folder = singer->posesFolder;
    const std::vector<std::string> poses = The<Resources>().List(folder);
    if (folder.empty() || poses.empty()) return; // then the poses come from a skeleton or an archive
    for (const char* needed : {"idle1", "left1", "down1", "up1", "right1"})
        if (!std::ranges::count(poses, folder + "/" + needed))
            LogError("{} :: there is no picture {}/{}", character.name, folder, needed);
}

}
