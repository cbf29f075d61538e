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
const Template* LoadEnemy(int id) { return Load("Prefabs/Enemy/" + std::to_string(id)); }
const Template* LoadPet(int id) { return Load("Prefabs/Pet/" + std::to_string(id)); }
const Template* LoadItem(const std::string& name) { return Load("Prefabs/Item/" + name); }
const Template* LoadNet(const std::string& path) { return Load("Prefabs/" + path); }
const Template* LoadTakeDmg() { return Load("UITakeDmg"); }
const Template* LoadAnimation(const std::string& path) { return Load("Animations/" + path); }
}  // namespace ResourceManager
