#include "engine/world/Scene.h"

#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::string current, held;
double heldSince = 0;
std::optional<double> begins;  // game time at which the requested scene starts
bool hasJustBegun = false;

const Template* Find(const std::string& name) {
    const Template* scene = Template::Find("Scene/" + name);
    if (!scene) LogError("there is no scene " + name);
    return scene;
}
}  // namespace

namespace Scenes {
const std::string& GetCurrent() { return current; }
bool HasPreloaded() { return !held.empty(); }
float GetProgress() { return HasPreloaded() ? std::min(.9f, float(Time::RealNow() - heldSince) * 5) : 1; }

bool Preload(const std::string& name) {
    if (HasPreloaded()) return held == name;
    if (name == current) return true;
    if (!Find(name)) return false;
    held = name;
    heldSince = Time::RealNow();
    return true;
}

void ActivatePreloaded(float delay) {
    if (HasPreloaded()) begins = Time::Now() + delay;
}

bool Load(const std::string& name) {
    if (!Find(name)) return false;
    held = name;
    begins = Time::Now();
    return true;
}

bool HasJustStarted() { return hasJustBegun; }

void Update() {
    hasJustBegun = false;
    if (!begins || !Time::HasReached(*begins)) return;
    begins.reset();
    hasJustBegun = true;
    current = std::exchange(held, "");
    World::ReplaceScene(current);
    Find(current)->Instantiate(World::GetScene());
}
}  // namespace Scenes
