#pragma once
#include "engine/bones/figure.h"
#include "engine/draw/drawable.h"

namespace engine {

struct Vertex;

// A sprite in parts that move at their joints. Its picture holds them side by side. Between poses it glides, and whatever
// interrupts it, it goes on from where it is.
class Skeleton : public Sprite {
public:
    std::shared_ptr<Figure> figure; // begins in its first pose
    float swing = 0;                // how far it goes beyond a pose, before it comes to rest: from 0 to less than 1

    void GlideTo(const std::string& pose, float seconds); // one that it lacks changes nothing

    void Draw(Painter&, const Matrix& world) override;

protected:
    void LateStep() override;
    Vec2 OwnSize() const override;

private:
    bool TakeFigure(); // false: there is none that can be shown

    std::shared_ptr<Figure> taken; // whose bones these are
    std::size_t pose = 0;          // that it glides to
    float glideTime = 0;           // seconds
    std::vector<BoneChange> shape, speed;

    FIELDS(Skeleton, Sprite, figure, swing)
};

}
