#include "game/modes/hop/player_move_controller.h"
#include "tests/engine/ui/screen.h"

namespace turnsong {

struct AJoystick : engine::Screen {
    Joystick& stick = *Put<Joystick>(canvas, {0, 0}, {200, 200});
    Object& target = *game.root.AddNew("target");

    PlayerMoveController& Mover() {
        PlayerMoveController& mover = *game.root.AddNew("mover")->Add<PlayerMoveController>();
        mover.inputControl = &stick;
        mover.target = &target;
        mover.boundaryTransform1 = game.root.AddNew("lower left");
        mover.boundaryTransform2 = game.root.AddNew("upper right");
        mover.boundaryTransform2->position = {12, 9};
        return mover;
    }
};

TEST_F(AJoystick, MovesItsTargetAtFullSpeedWithinTheBounds) {
    PlayerMoveController& mover = Mover();
    const std::pair<Vec2, Vec2> pushes[] = {
        {{16, 8}, {1, 0.5f}}, {{-8, 24}, {-1 / 3.0f, 1}}, {{0, -40}, {0, -1}}, {{90, 0}, {1, 0}}};
    for (const auto& [push, way] : pushes) {
        mover.canMove = false;
        target.position = {5, 5};
        Press({0, 0});
        Move(push);
        ExpectNear(mover.GetInputDirection(), way);
        EXPECT_LE(stick.Deflection().Length(), 1.001f);
        EXPECT_EQ(target.position, Vec3(5, 5)) << "canMove is off";
        mover.canMove = true;
        Frame();
        ExpectNear(target.position, {std::min(5 + way.x * 5, 12.0f), std::clamp(5 + way.y * 5, 0.0f, 9.0f)});
        Release();
        EXPECT_EQ(mover.GetInputDirection(), Vec3());
    }
}

}
