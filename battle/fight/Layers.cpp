#include "battle/fight/Layers.h"

#include "battle/fight/Hit.h"

// Defines which bodies collide. Heroes pass through enemies, and each side has obstacles that only stop this side.
[[maybe_unused]] static const bool named =
    Physics::DefineLayers(NamesOf(LayerInt{}), NamesOf(ObjectTag{}),
                          {{LayerInt::Enemy, {LayerInt::Enemy, LayerInt::EnemyObstacle}},
                           {LayerInt::Hero, LayerInt::HeroObstacle},
                           {{LayerInt::Hero, LayerInt::Enemy}, {LayerInt::Object, LayerInt::Blur, LayerInt::Bound}}});
