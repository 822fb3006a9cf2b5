#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"

namespace turnsong {

// Draws a path of horizontal and vertical lines through points, as between the weeks of the story.
//
//     path.AddPoint(from); path.AddPoint(to); path.DrawLines(); path.SetColor(open);
class LinePathUI : public Component {
public:
    // set in the template
    Ref<Image> lineTemplate; // copied for each line, so it has to be active
    Ref<Object> container;   // points are relative to this object

    void AddPoint(Vec3 point) { pathPoints.push_back(point); }
    void DrawLines();      // through all points; lines that were drawn before stay
    void SetColor(Color);  // changes all lines
    void DeleteAllLines(); // deletes the points, too

private:
    void DrawSegment(Vec3 from, Vec3 to);
    Object* TakeLine();

    std::vector<Vec3> pathPoints;
    std::vector<Ref<Image>> lines; // all visible lines
    GameObjectPool linePool;

    FIELDS(LinePathUI, Component, lineTemplate, container)
    OPERATIONS(DrawLines, DeleteAllLines)
};

}
