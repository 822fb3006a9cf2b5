#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"

namespace turnsong {

// Draws a path of straight lines through points, across and up and down: the ways between the weeks of the story.
//
//     path.AddPoint(from); path.AddPoint(to); path.DrawLines(); path.SetColor(open);
class LinePathUI : public Component {
public:
    // set in the scene
    Ref<Image> lineTemplate; // switched on
    Ref<Object> container;   // points are places within it

    void AddPoint(Vec3 point) { pathPoints.push_back(point); }
    void DrawLines();      // from the first point to the last; what was drawn before stays
    void SetColor(Color);  // of all that is drawn
    void DeleteAllLines(); // and points

private:
    void DrawSegment(Vec3 from, Vec3 to);
    Object* TakeLine();

    std::vector<Vec3> pathPoints;
    std::vector<Ref<Image>> lines; // that are drawn
    GameObjectPool linePool;

    FIELDS(LinePathUI, Component, lineTemplate, container)
    OPERATIONS(DrawLines, DeleteAllLines)
};

}
