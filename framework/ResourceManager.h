#pragma once
#include <string>

#include "engine/world/Template.h"

// Finds the templates of enemies, pets and other objects. All functions return nullptr and log an error if the template
// does not exist.
namespace ResourceManager {

const Template* LoadEnemy(int enemyId);
const Template* LoadPet(int petId);
const Template* LoadItem(const std::string& itemName);  // a pickup on the ground
const Template* LoadTakeDmg();                          // a damage number
// Returns the template "Prefabs/PATH", where PATH is `battleObjectPath`. For example, "OutKnife/0" returns a blade that
// rotates around the hero.
const Template* LoadNet(const std::string& battleObjectPath);
// Returns the animated figure of a hero or pet. `figurePath` is a path such as "Hero/3".
const Template* LoadAnimation(const std::string& figurePath);

}  // namespace ResourceManager
