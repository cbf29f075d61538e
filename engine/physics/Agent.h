#pragma once
#include "engine/physics/Physics.h"

// Walks over free ground, around what stands in the way.
class Agent : public Component {
public:
    float Speed = 3;
    float Radius = .4f;  // the room it needs
    Layers Avoids;
    FIELDS(Speed, Radius, Avoids)

    // Sets out for a place, or for the nearest that can be reached.
    void WalkTo(Point goal);
    void Stop() { path.clear(); }
    bool IsWalking() const { return !path.empty(); }
    // Whether it has room there.
    bool HasRoomAt(Point point) const { return Physics::FindColliders(Shape::Circle(point, Radius), Avoids).empty(); }

protected:
    void Update() override;
    void OnDisable() override { Stop(); }

private:
    bool IsPathClear(Point from, Point to) const;
    std::vector<Point> FindPath(Point from, Point to) const;

    std::vector<Point> path;  // the next corner stands last
};
