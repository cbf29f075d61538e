#include "engine/world/Scene.h"

#include <malloc.h>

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
const std::string& GetCurrentSceneName() { return current; }
bool HasPreloadedScene() { return !requested.empty(); }
float GetLoadingProgress() {
    return HasPreloadedScene() ? std::min(.9f, float(Time::RealTimeNow() - requestTime) * 5) : 1;
}

bool PreloadScene(const std::string& sceneName) {
    if (HasPreloadedScene()) return requested == sceneName;
    if (sceneName == current) return true;
    if (!FindScene(sceneName)) return false;
    requested = sceneName;
    requestTime = Time::RealTimeNow();
    return true;
}

void ActivatePreloadedScene(float delay) {
    if (HasPreloadedScene()) startTime = Time::Now() + delay;
}

bool Load(const std::string& sceneName) {
    if (!FindScene(sceneName)) return false;
    requested = sceneName;
    startTime = Time::Now();
    return true;
}

bool HasSceneJustStarted() { return hasJustStarted; }

// Returns the memory of the previous scene to the system. During a scene, the game keeps freed memory, because it can
// render new pictures much faster in memory that it already has.
static void ReturnFreedMemory() {
    constexpr size_t keptBytes = 0;
    malloc_trim(keptBytes);
}

void Update() {
    hasJustStarted = false;
    if (!startTime || !Time::HasReached(*startTime)) return;
    startTime.reset();
    hasJustStarted = true;
    current = requested;
    requested.clear();
    World::ReplaceScene(current);
    ReturnFreedMemory();
    FindScene(current)->Instantiate(World::GetScene());
}
}  // namespace Scenes
