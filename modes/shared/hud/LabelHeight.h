#pragma once
#include "battle/fighters/Hero.h"

// Returns the height of a label relative to the hero's position. `normalHeight` is the height for a hero of normal
// size. Negative heights are below the feet. When the hero grows, the label keeps its distance from the head or the
// feet, and leaves space for the titan's crown.
float GetLabelHeight(float normalHeight, const Hero& hero);
