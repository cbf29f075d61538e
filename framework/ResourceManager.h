#pragma once
#include <string>

#include "engine/world/Template.h"

// The game's things by what they are. Each is made when it is first asked for and kept. A missing one gives nothing
// and a line in the log.
namespace ResourceManager {

const Template* LoadEnemy(int id);
const Template* LoadPet(int id);
const Template* LoadItem(const std::string& name);  // what lies on the ground
const Template* LoadNet(const std::string& path);   // anything else: "Ability/ShadowClone"
const Template* LoadTakeDmg();                      // the number that rises from who was hit

// How a hero or pet looks, in the world and on a screen: "Hero/3".
const Template* LoadAnimation(const std::string& path);

}  // namespace ResourceManager
