// Content authors can put any component anywhere, leave out all its fields, and let events call its operations. The
// game logs what is missing, but must not crash.
#include "engine/base/register.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(AnyComponent, DoesNotCrashWithoutItsFields) {
    Playthrough guest;
    guest.Open("ModeSelect5");
    for (const Type* type : AllTypes()) {
        if (!type->make || !type->Is(TypeOf<Component>())) continue;
        const Ref object = guest.game.root.AddNew(std::string(type->name));
        const Ref<Component> alone = object->Add(*type);
        guest.Run(0.1);
        for (const Operation& operation : type->operations)
            if (alone) Callback<>(alone.Get(), [&] { operation.call(BeginOf(*alone), {}); })(); // logs exceptions
        guest.Run(0.1);
        if (object) object->Destroy();
    }
}

}
