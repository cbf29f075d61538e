#include "engine/world/Scene.h"

#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::string current, requested;
double requestTime = 0;
std::optional<double> startTime;  // game time at which the requested scene starts
bool hasJustStarted = false;

const Template* FindScene(const std::string& name) {
    const Template* scene = Template::Find("Scene/" + name);
    if (!scene) LogError("there is no scene " + name);
    return scene;
}
}  // namespace

namespace Scenes {
const std::string& GetCurrent() { return current; }
bool HasPreloaded() { return !requested.empty(); }
float GetProgress() { return HasPreloaded() ? std::min(.9f, float(Time::RealNow() - requestTime) * 5) : 1; }

bool Preload(const std::string& name) {
    if (HasPreloaded()) return requested == name;
    if (name == current) return true;
    if (!FindScene(name)) return false;
    requested = name;
    requestTime = Time::RealNow();
    return true;
}

void ActivatePreloaded(float delay) {
    if (HasPreloaded()) startTime = Time::Now() + delay;
}

bool Load(const std::string& name) {
    if (!FindScene(name)) return false;
    requested = name;
    startTime = Time::Now();
    return true;
}

bool HasJustStarted() { return hasJustStarted; }

void Update() {
    hasJustStarted = false;
    if (!startTime || !Time::HasReached(*startTime)) return;
    startTime.reset();
    hasJustStarted = true;
    current = std::exchange(requested, "");
    World::ReplaceScene(current);
    FindScene(current)->Instantiate(World::GetScene());
}
}  // namespace Scenes
