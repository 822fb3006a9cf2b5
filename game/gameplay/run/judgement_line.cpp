#include "game/gameplay/run/judgement_line.h"

namespace turnsong {

void JudgementLine::Scroll(double time, float boxSpeed) {
    Vec3 place = container->WorldPosition();
    place.y = height - HeightFor(time, boxSpeed);
    container->SetWorldPosition(place);
}

float JudgementLine::HeightFor(double time, float boxSpeed) const { return Way(float(time * boxSpeed)); }

float JudgementLine::Distance() const { return lanes.empty() ? 0 : std::abs(lanes[0]->WorldPosition().y - height); }

NotePlace JudgementLine::PlaceOf(float noteHeight, float noteLength) const {
    return {Ahead(noteHeight) + lead, noteLength};
}

bool JudgementLine::HasLeft(float noteHeight, float noteLength) const {
    return exit && Way(noteHeight - exit->WorldPosition().y) + noteLength <= 0;
}

float JudgementLine::Travelled(float noteHeight) const {
    return entry ? -Way(noteHeight - entry->WorldPosition().y) : std::numeric_limits<float>::infinity();
}

int JudgementLine::LaneAt(float x) const {
    int nearest = -1;
    float least = std::numeric_limits<float>::infinity();
    for (int lane = 0; lane < int(lanes.size()); ++lane) {
        const float distance = std::abs(lanes[lane]->WorldPosition().x - x);
        if (distance < least) least = distance, nearest = lane;
    }
    return nearest;
}

}
