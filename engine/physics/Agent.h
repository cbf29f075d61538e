#pragma once
#include "engine/physics/Physics.h"

// Moves its object around obstacles to a goal.
class Agent : public Component {
public:
    float Speed = 3;
    float Radius = .4f;  // distance that the path keeps from obstacles
    Layers Avoids;       // layers of the obstacles
    FIELDS(Speed, Radius, Avoids)

    // Starts walking to `goal`. If it cannot be reached, the agent stops at the nearest point that the search has
    // found.
    void WalkTo(Point goal);
    void StopWalking() { path.clear(); }
    bool IsWalking() const { return !path.empty(); }
    // Whether the agent could stand at `position` without touching an obstacle.
    bool CanStandAt(Point position) const {
        return Physics::FindColliders(Shape::MakeCircle(position, Radius), Avoids).empty();
    }

protected:
    void Update() override;
    void OnDisable() override { StopWalking(); }

private:
    bool IsPathClear(Point from, Point to) const;
    std::vector<Point> FindPath(Point start, Point goal) const;

    std::vector<Point> path;  // remaining corners of the path, in reverse order
};
