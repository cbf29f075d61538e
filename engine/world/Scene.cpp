#include "engine/world/Scene.h"

#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::string current, held;
double heldSince = 0;
std::optional<double> begins;  // game time at which the held scene comes in
bool hasJustBegun = false;

const Template* Find(const std::string& name) {
    const Template* scene = Template::Find("Scene/" + name);
    if (!scene) LogError("there is no scene " + name);
    return scene;
}
}  // namespace

namespace Scenes {
const std::string& Current() { return current; }
bool IsHeld() { return !held.empty(); }
float Progress() { return IsHeld() ? std::min(.9f, float(Time::Real() - heldSince) * 5) : 1; }

bool Preload(const std::string& name) {
    if (IsHeld()) return held == name;
    if (name == current) return true;
    if (!Find(name)) return false;
    held = name;
    heldSince = Time::Real();
    return true;
}

void Activate(float delay) {
    if (IsHeld()) begins = Time::Now() + delay;
}

bool Load(const std::string& name) {
    if (!Find(name)) return false;
    held = name;
    begins = Time::Now();
    return true;
}

bool HasJustBegun() { return hasJustBegun; }

void Step() {
    hasJustBegun = false;
    if (!begins || !Time::HasCome(*begins)) return;
    begins.reset();
    hasJustBegun = true;
    current = std::exchange(held, "");
    World::ReplaceScene(current);
    Find(current)->Make(World::Scene());
}
}  // namespace Scenes
