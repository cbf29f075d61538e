// The layers of objects, and which of them collide. A layer is a bit, so a single number can hold a set of layers. The
// game defines the rules once, before any object exists.
#include "engine/physics/CollisionRules.h"

#include <array>

namespace {
std::array<uint32_t, 32> collidingLayers;  // for each layer index, the bits of the layers that it collides with
uint32_t solidLayers = 0;                  // the bits of all layers that collide with any other

bool IsBitSet(uint32_t bits, size_t index) { return bits >> index & 1; }

// Adds `partners` to the layers that each layer in `layers` collides with.
void AddCollisions(Layers layers, Layers partners) {
    solidLayers |= layers.GetBits();
    for (size_t i = 0; i < collidingLayers.size(); i++)
        if (IsBitSet(layers.GetBits(), i)) collidingLayers[i] |= partners.GetBits();
}
}  // namespace

Physics::LayerRegistration::LayerRegistration(const EnumNames& permanentLayerNames, const EnumNames& permanentTagNames,
                                              const std::vector<CollisionRule>& rules) {
    Layers::Names = &permanentLayerNames;
    Tags::Names = &permanentTagNames;
    for (const CollisionRule& rule : rules) {
        AddCollisions(rule.First, rule.Second);
        AddCollisions(rule.Second, rule.First);
    }
}

bool CollisionRules::CanCollide(Layers a, Layers b) {
    if (!a || !b) return true;
    for (size_t i = 0; i < collidingLayers.size(); i++) {
        const bool collidesWithB = b.GetBits() & collidingLayers[i];
        if (IsBitSet(a.GetBits(), i) && collidesWithB) return true;
    }
    return false;
}

bool CollisionRules::IsSolidLayer(Layers layer) { return layer.GetBits() & solidLayers; }
