#pragma once
#include <string>

// Returns the translated name of a pass. If the product belongs to a seasonal event that is over, adds when the event
// starts again, because the player can use the pass only then.
std::string GetPassNameWithNextDate(const std::string& passTextKey, const std::string& productId);
