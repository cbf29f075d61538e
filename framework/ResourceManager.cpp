#include "framework/ResourceManager.h"

#include "engine/base/Log.h"

namespace {
const Template* Load(const std::string& path) {
    const Template* found = Template::Find(path);
    if (!found) LogError("Resource Null: " + path);
    return found;
}
}  // namespace

namespace ResourceManager {
const Template* LoadEnemy(int enemyId) { return Load("Prefabs/Enemy/" + std::to_string(enemyId)); }
const Template* LoadPet(int petId) { return Load("Prefabs/Pet/" + std::to_string(petId)); }
const Template* LoadItem(const std::string& itemName) { return Load("Prefabs/Item/" + itemName); }
const Template* LoadNet(const std::string& battleObjectPath) { return Load("Prefabs/" + battleObjectPath); }
const Template* LoadTakeDmg() { return Load("UITakeDmg"); }
const Template* LoadAnimation(const std::string& figurePath) { return Load("Animations/" + figurePath); }
}  // namespace ResourceManager
