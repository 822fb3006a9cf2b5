#pragma once
#include "engine/draw/picture.h"
#include "game/cosmetics/character_resource.h"

// For who makes things to wear.
namespace turnsong {

// Takes the pictures of health bars that the wardrobe's list shows: see content/scenes/BarPhotos.json.
class CustomObjectCollectionManagerTool : public Component {
public:
    // set in the scene
    ResourceCollectionPtr listHealthBars;
    Ref<Object> hudContainer; // isn't in the pictures

    void MakeListHealthBarAvatar();

private:
    static void EnsureResourceFolders(const std::string& folder);
    Routine MakeAvatarsRoutine(ResourceCollectionPtr, std::string folder);
    static Routine Capture(Ref<Object>, std::string file, int width, int height); // around its middle

    FIELDS(CustomObjectCollectionManagerTool, Component, listHealthBars, hudContainer)
    OPERATIONS(MakeListHealthBarAvatar)
};

// Tells the log what singers lack.
class CharacterDataUnitTest : public Component {
public:
    std::vector<std::shared_ptr<Template>> listCharacters; // set in the scene; none: those who stand there

    static void CheckCharacter(const Object&);
    void CheckAllCharacters();

protected:
    void Start() override { CheckAllCharacters(); }

    FIELDS(CharacterDataUnitTest, Component, listCharacters)
};

}
