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
    void GoTo(Point goal);
    void Stop() { way.clear(); }
    bool IsWalking() const { return !way.empty(); }
    // Whether it has room there.
    bool IsFree(Point p) const { return Physics::Find(Shape::Circle(p, Radius), Avoids).empty(); }

protected:
    void Update() override;
    void OnDisable() override { Stop(); }

private:
    bool IsOpen(Point from, Point to) const;
    std::vector<Point> Search(Point from, Point to) const;

    std::vector<Point> way;  // the next corner stands last
};
