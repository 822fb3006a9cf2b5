#pragma once
#include "engine/scene/template.h"
#include "game/assets/mapping_key.h"

namespace turnsong {

enum class ImportAnimationType { Default = 0, Character = 1, Note = 3, SplashSkin = 4 };

// Settings for content tools that turn sprite sheets into animated singers and notes. The game itself never uses them.
class AnimatorImporter : public Asset {
public:
    std::shared_ptr<Template> gameOverTemplate, noteTemplate, noteLongTemplate, tapAreaTemplate, splashSkinTemplate;
    std::vector<std::string> characterKeywords{"left", "right", "up", "down"};
    std::vector<MappingKey> mappingKeys, animatorToCharacterJsonMapping;
    std::string idleStateName = "Idle";
    MappingKey idleXmlFilter{.key = ""};
    bool isKeepOtherAnim = true;
    bool isStripAnim = false;
    int stripAnimStartOffset = 0, stripAnimEndOffset = 0;
    bool isForceImport = true, isForceGameOver = false;
    bool isUseJsonCutAnim = true;
    ImportAnimationType animationType = ImportAnimationType::Default;
    bool isForceNoteLong = false, isForceTapArea = false, isUseImage = false;
    int maxIdensityImage = 120, maxIdensityImageOff = 90;
    bool createAtlas = true;

    FIELDS(AnimatorImporter, Asset, gameOverTemplate, noteTemplate, noteLongTemplate, tapAreaTemplate,
           splashSkinTemplate, characterKeywords, mappingKeys, animatorToCharacterJsonMapping, idleStateName,
           idleXmlFilter, isKeepOtherAnim, isStripAnim, stripAnimStartOffset, stripAnimEndOffset, isForceImport,
           isForceGameOver, isUseJsonCutAnim, animationType, isForceNoteLong, isForceTapArea, isUseImage,
           maxIdensityImage, maxIdensityImageOff, createAtlas)
};

}
