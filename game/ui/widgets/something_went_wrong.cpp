#include "game/ui/widgets/something_went_wrong.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(SomethingWentWrong)

void SomethingWentWrong::ShowWarning(const std::string& text) {
    txtContent->text = text;
    object->SetActive(true);
}

void SomethingWentWrong::Hide() { object->SetActive(false); }

}
