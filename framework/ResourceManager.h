#pragma once
#include <string>

#include "engine/world/Template.h"

// Returns templates by type and name. Creates each template when it is first needed. Returns nullptr and logs an error
// if a template is missing.
namespace ResourceManager {

const Template* LoadEnemy(int enemyId);
const Template* LoadPet(int petId);
const Template* LoadItem(const std::string& itemName);  // a pickup on the ground
const Template* LoadTakeDmg();                          // a damage number
// Returns an object of a battle for which there is no function above, such as a shot or a clone. `battleObjectPath` is
// a path such as "Ability/ShadowClone".
const Template* LoadNet(const std::string& battleObjectPath);
// Returns the animated figure of a hero or pet. `figurePath` is a path such as "Hero/3".
const Template* LoadAnimation(const std::string& figurePath);

}  // namespace ResourceManager
