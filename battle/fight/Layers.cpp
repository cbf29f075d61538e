#include "battle/fight/Layers.h"

#include "battle/fight/Hit.h"

// Defines which bodies collide. Heroes pass through enemies. Some obstacles only stop heroes, and others only stop
// enemies.
static const Physics::LayerRegistration layerRegistration(
    NamesOf(LayerInt{}), NamesOf(ObjectTag{}),
    {{LayerInt::Enemy, {LayerInt::Enemy, LayerInt::EnemyObstacle}},
     {LayerInt::Hero, LayerInt::HeroObstacle},
     {{LayerInt::Hero, LayerInt::Enemy}, {LayerInt::Object, LayerInt::Blur, LayerInt::Bound}}});
