#pragma once
#include "engine/physics/Crowd.h"

// Represents a body or an obstacle in the crowd simulation. Include this header only in engine/physics.
class Solid {
public:
    // `body` is nullptr for an obstacle.
    Solid(Collider& collider, Body* body);
    ~Solid();

    // Passes the shape and the position of the object to the simulation. If game code has moved the object since the
    // last step, this movement becomes a velocity, so that the object can collide on the way.
    void UpdateSimulationFromObject(float deltaTime);
    // Simulates one step for all solids.
    static void StepSimulation(float deltaTime);
    // Moves the object of a body to its simulated position.
    void UpdateObjectFromSimulation(float deltaTime);

private:
    void UpdateShape(Point position);
    void ReduceVelocityAfterCollision(Vec velocityAfterCollision);

    Collider& collider;
    Body* const body;
    Crowd::CrowdMember& member;
    Shape currentShape;  // relative to the object's position
    Layers currentLayer;
    Point targetPosition;  // where game code has placed the object
};
