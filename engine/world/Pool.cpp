#include "engine/world/Pool.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Time.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::unordered_map<const Template*, std::vector<Object*>> available;
std::unordered_map<Object*, uint64_t> spawned;  // spawned objects with their serial numbers
uint64_t spawnCount = 0;

struct DelayedRelease {
    Ref<Object> Target;
    double ReleaseTime;
};
std::vector<DelayedRelease> delayedReleases;

// Returns the inactive parent of all objects that wait for reuse.
Object& GetPoolRoot() {
    static Object& root = []() -> Object& {
        Object& newRoot = World::GetPersistentRoot().AddChild("Pool");
        newRoot.SetActive(false);
        return newRoot;
    }();
    return root;
}

// Returns the objects that are ready for reuse. Creates an object if there is none. Spawn() takes the last one.
std::vector<Object*>& GetAvailable(const Template& source) {
    auto& objects = available[&source];
    if (objects.empty()) Pool::Preload(source, 1);
    return objects;
}

// Releases all spawned objects in the order in which they were spawned. This order determines which object is reused
// next, so it must be the same in each run.
void ReleaseAll() {
    std::vector<std::pair<Object*, uint64_t>> all(spawned.begin(), spawned.end());
    std::ranges::sort(all, {}, &std::pair<Object*, uint64_t>::second);
    for (auto [o, serialNumber] : all)
        if (spawned.contains(o)) Pool::Release(*o);
}
}  // namespace

const Object& Pool::GetSample(const Template& source) { return *GetAvailable(source).back(); }

Object& Pool::Spawn(const Template& source, Object& parent) {
    auto& objects = GetAvailable(source);
    Object& o = *objects.back();
    objects.pop_back();
    spawned[&o] = spawnCount++;
    source.ResetTransform(o);
    o.SetParent(parent);
    o.SetActive(true);
    return o;
}

Hold Pool::ReleaseWithHold(Object& object) {
    return Hold([o = Ref(&object)] {
        if (o) Release(*o);
    });
}

void Pool::Preload(const Template& source, int count) {
    for (int i = 0; i < count; i++) {
        Object& o = source.Instantiate(GetPoolRoot());
        o.SetActive(false);
        available[&source].push_back(&o);
    }
}

void Pool::Release(Object& object, float delay) {
    if (delay > 0) return delayedReleases.push_back({&object, Time::Now() + delay});
    if (!spawned.erase(&object)) {
        if (object.Parent() != &GetPoolRoot()) object.Destroy();  // the object was not spawned by the pool
        return;
    }
    object.SetActive(false);
    object.ForEach([](Object& child) {
        child.Disable();  // necessary if Release() was called while the object was being deactivated
        child.life.End();
        for (auto& c : child.components) Scheduler::StopAll(*c);
    });
    object.SetParent(GetPoolRoot());
    available[object.Source].push_back(&object);
}

void Pool::Update() {
    for (size_t i = 0; i < delayedReleases.size(); i++)
        if (Object* o = delayedReleases[i].Target; o && Time::HasReached(delayedReleases[i].ReleaseTime)) Release(*o);
    std::erase_if(delayedReleases, [](const DelayedRelease& r) { return !r.Target; });
}

void Pool::Clear() {
    while (!spawned.empty()) ReleaseAll();
    for (auto& [source, objects] : available)
        std::erase_if(objects, [](Object* o) {
            bool wasActive = o->WasEverActive();
            if (wasActive) World::DestroyNow(*o);
            return wasActive;
        });
}

void Pool::Remove(Object& object) {
    if (!spawned.empty()) object.ForEach([](Object& child) { spawned.erase(&child); });
}
