#pragma once
#include "engine/draw/picture.h"
#include "game/cosmetics/character_resource.h"

// Tools for authors of cosmetic items.
namespace turnsong {

// Takes the pictures of health bars for the wardrobe's list. Used in content/scenes/BarPhotos.json.
class CustomObjectCollectionManagerTool : public Component {
public:
    // set in the scene
    ResourceCollectionPtr listHealthBars;
    Ref<Object> hudContainer; // hidden in the pictures

    void MakeListHealthBarAvatar();

private:
    static void EnsureResourceFolders(const std::string& folder);
    Routine MakeAvatarsRoutine(ResourceCollectionPtr, std::string folder);
    static Routine Capture(Ref<Object>, std::string file, int width, int height); // centred on the object

    FIELDS(CustomObjectCollectionManagerTool, Component, listHealthBars, hudContainer)
    OPERATIONS(MakeListHealthBarAvatar)
};

// Checks singers, and logs what they lack.
class CharacterDataUnitTest : public Component {
public:
    std::vector<std::shared_ptr<Template>> listCharacters; // set in the scene; if empty, checks all singers there

    static void CheckCharacter(const Object&);
    void CheckAllCharacters();

protected:
    void Start() override { CheckAllCharacters(); }

    FIELDS(CharacterDataUnitTest, Component, listCharacters)
};

}
