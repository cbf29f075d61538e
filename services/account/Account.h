#pragma once
#include <string>

// Who the player is to those who run the game.
namespace Account {

// Drawn at the first question and kept on the device, of which it tells nothing.
std::string Id();

}  // namespace Account
