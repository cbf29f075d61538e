#pragma once
#include "engine/physics/Physics.h"

class b2Body;

// What bodies push or stop at, as Box2D has it; only the physics include this.
class Solid {
public:
    // An obstacle, or a body that moves.
    Solid(Collider& what, Body* moving);
    ~Solid();
    // Whether anything on this layer stops bodies.
    static bool IsObstacle(Layers layer);

    // Hands over where game code put it since the last step.
    void Aim(float seconds);
    // Moves all.
    static void Step(float seconds);
    // Tells the object where it got to.
    void Arrive(float seconds);

private:
    void Build(const Shape& around);

    Collider& what;
    Body* const moving;
    b2Body* const in;
    Shape built;  // around its own place
    Layers layer;
    float mass = 0;
    Point aim;
};
