#pragma once
#include "engine/physics/Physics.h"

// Collision layers. The layers Hero and Enemy contain bodies. HitHero and HitEnemy contain the colliders that attacks
// can hit.
ENUM(LayerInt, Enemy = 6, Hero = 7, Item = 8, Object = 9, Blur = 10, Bound = 11, Bullet = 12, HitEnemy = 13,
     HitHero = 14, HitObject = 15, Interact = 16, BulletEnemy = 17, Subtitute = 18, HitSubtitute = 19, HitBullBoss = 20,
     HeroObstacle = 21, EnemyObstacle = 22, Bounce = 23)

// Layers that fighters cannot enter.
inline const Layers Obstacles{LayerInt::Object, LayerInt::Blur, LayerInt::Bound};
