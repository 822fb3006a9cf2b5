#pragma once
#include "engine/bones/figure.h"
#include "engine/draw/drawable.h"

namespace engine {

struct Vertex;

// A sprite whose parts move at joints. Its picture contains the parts side by side. It moves smoothly from pose to
// pose, even if a change of pose interrupts another one.
class Skeleton : public Sprite {
public:
    std::shared_ptr<Figure> figure; // begins in its first pose
    float swing = 0;                // how much it overshoots a new pose: from 0 (not at all) to below 1

    void GlideTo(const std::string& pose, float seconds); // unknown poses are ignored

    void Draw(Painter&, const Matrix& world) override;

protected:
    void LateStep() override;
    Vec2 OwnSize() const override;

private:
    bool TakeFigure(); // returns false if there is no figure that can be shown

    std::shared_ptr<Figure> taken; // the figure that the members below belong to
    std::size_t pose = 0;          // index of the pose to which it moves
    float glideTime = 0;           // seconds
    std::vector<BoneChange> shape, speed;

    FIELDS(Skeleton, Sprite, figure, swing)
};

}
