#pragma once
#include "battle/fighters/Hero.h"

// The places for the name and the health bar of a hero: above the head and below the feet.
namespace HeroLabels {

// Returns the height of a label relative to the hero's position. `normalHeight` is the height for a hero of normal
// size. Negative heights are below the feet. When the hero grows, the label keeps its distance from the head or the
// feet, and leaves space for the titan's crown.
float GetHeight(float normalHeight, const Hero& hero);

// The following functions return whether the hero's name must make room for others. `hasMadeRoom` is whether it has
// already done so. It then needs more free space to return, so that it does not jump to and fro.

// Whether the name would cover another hero.
bool IsNameOverOtherHero(const Hero& hero, bool hasMadeRoom);
// Whether the name would cover the name of a hero that is nearer to the player. The player's own name always wins.
bool IsNameOverNearerName(const Hero& hero, bool hasMadeRoom);

}  // namespace HeroLabels
