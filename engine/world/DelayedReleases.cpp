#include "engine/world/DelayedReleases.h"

#include "engine/base/Time.h"
#include "engine/world/Pool.h"

namespace {
struct DelayedRelease {
    Ref<Object> Target;  // becomes null when the object is released or destroyed
    double ReleaseTime;
};
std::vector<DelayedRelease> delayedReleases;
}  // namespace

void DelayedReleases::Add(Object& object, float delay) {
    delayedReleases.push_back({.Target = &object, .ReleaseTime = Time::Now() + delay});
}

void Pool::Update() {
    // Use an index, because releasing an object can add further delayed releases.
    for (size_t i = 0; i < delayedReleases.size(); i++) {
        Object* object = delayedReleases[i].Target;
        const bool isDue = Time::HasReached(delayedReleases[i].ReleaseTime);
        if (object && isDue) Release(*object);
    }
    const auto isDone = [](const DelayedRelease& release) { return release.Target == nullptr; };
    std::erase_if(delayedReleases, isDone);
}
