#include "battle/fight/Layers.h"

#include "battle/fight/Hit.h"

// Who pushes or stops whom. Heroes walk through the crowd, and wards hold the other side off.
[[maybe_unused]] static const bool named =
    Physics::DefineLayers(NamesOf(LayerInt{}), NamesOf(ObjectTag{}),
                          {{LayerInt::Enemy, {LayerInt::Enemy, LayerInt::EnemyObstacle}},
                           {LayerInt::Hero, LayerInt::HeroObstacle},
                           {{LayerInt::Hero, LayerInt::Enemy}, {LayerInt::Object, LayerInt::Blur, LayerInt::Bound}}});
