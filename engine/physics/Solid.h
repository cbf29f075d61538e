#pragma once
#include "engine/physics/Crowd.h"

// A collider that pushes others or stops them; only the physics include this.
class Solid {
public:
    // An obstacle, or a body that moves.
    Solid(Collider& what, Body* moving);
    ~Solid();
    // Whether anything on this layer stops bodies.
    static bool IsObstacleLayer(Layers layer);

    // Hands over where game code put it since the last step.
    void ReadObjectPosition(float seconds);
    // Moves all.
    static void Step(float seconds);
    // Tells the object where it got to.
    void WriteObjectPosition(float seconds);

private:
    Collider& what;
    Body* const moving;
    Crowd::Member& in;
    Shape built;  // around its own place
    Layers layer;
    Point aim;
};
