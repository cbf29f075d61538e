#pragma once
#include "engine/physics/Physics.h"

// Moves its object around obstacles to a goal.
class Agent : public Component {
public:
    float Speed = 3;
    float Radius = .4f;  // distance that the path keeps from obstacles
    Layers Avoids;       // layers of the obstacles
    FIELDS(Speed, Radius, Avoids)

    // Starts walking to `goal`. If there is no way to the goal, the agent walks to the nearest point that the path
    // search has found.
    void WalkTo(Point goal);
    void StopWalking() { reversedPath.clear(); }
    bool IsWalking() const { return !reversedPath.empty(); }
    // Whether the agent could stand at `position` without touching an obstacle.
    bool CanStandAt(Point position) const {
        return Physics::FindColliders(Shape::MakeCircle(position, Radius), Avoids).empty();
    }

protected:
    void Update() override;
    void OnDisable() override { StopWalking(); }

private:
    bool IsPathClear(Point from, Point to) const;
    std::vector<Point> FindReversedPathCorners(Point start, Point goal) const;

    std::vector<Point> reversedPath;  // remaining corners, last corner first; empty = not walking
};
