#pragma once
#include "engine/physics/Physics.h"

// Answers questions about the rules that the game has defined with Physics::LayerRegistration.
namespace CollisionRules {
// Whether objects on these layers collide. Objects without a layer collide with everything.
bool CanCollide(Layers a, Layers b);
// Whether colliders on this layer stop bodies, because the layer collides with any other.
bool IsSolidLayer(Layers layer);
}  // namespace CollisionRules
