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
    std::vector<std::pair<Object*, uint64_t>> objectsInOrder(spawned.begin(), spawned.end());
    std::ranges::sort(objectsInOrder, {}, &std::pair<Object*, uint64_t>::second);
    for (auto [object, serialNumber] : objectsInOrder)
        if (spawned.contains(object)) Pool::Release(*object);
}
}  // namespace

const Object& Pool::GetSampleObject(const Template& objectTemplate) { return *GetAvailable(objectTemplate).back(); }

Object& Pool::Spawn(const Template& objectTemplate, Object& parent) {
    auto& objects = GetAvailable(objectTemplate);
    Object& object = *objects.back();
    objects.pop_back();
    spawned[&object] = spawnCount++;
    objectTemplate.ResetTransform(object);
    object.SetParent(parent);
    object.SetActive(true);
    return object;
}

Hold Pool::KeepSpawned(Object& object) {
    return Hold([o = Ref(&object)] {
        if (o) Release(*o);
    });
}

void Pool::Preload(const Template& objectTemplate, int count) {
    for (int i = 0; i < count; i++) {
        Object& object = objectTemplate.Instantiate(GetPoolRoot());
        object.SetActive(false);
        available[&objectTemplate].push_back(&object);
    }
}

void Pool::Release(Object& object, float delay) {
    if (delay > 0) return delayedReleases.push_back({&object, Time::Now() + delay});
    if (!spawned.erase(&object)) {
        if (object.Parent() != &GetPoolRoot()) object.Destroy();  // the object was not spawned by the pool
        return;
    }
    object.SetActive(false);
    object.ForEachInSubtree([](Object& child) {
        child.DisableComponents();  // necessary if Release() was called while the object was being deactivated
        child.life.End();
        for (auto& component : child.components) Scheduler::StopAllRoutines(*component);
    });
    object.SetParent(GetPoolRoot());
    available[object.SourceTemplate].push_back(&object);
}

void Pool::Update() {
    for (size_t i = 0; i < delayedReleases.size(); i++)
        if (Object* object = delayedReleases[i].Target; object && Time::HasReached(delayedReleases[i].ReleaseTime))
            Release(*object);
    std::erase_if(delayedReleases, [](const DelayedRelease& release) { return !release.Target; });
}

void Pool::Clear() {
    while (!spawned.empty()) ReleaseAll();
    for (auto& [source, objects] : available)
        std::erase_if(objects, [](Object* object) {
            bool wasActive = object->WasEverActive();
            if (wasActive) World::DestroyNow(*object);
            return wasActive;
        });
}

void Pool::OnObjectDestroyed(Object& object) {
    if (!spawned.empty()) object.ForEachInSubtree([](Object& child) { spawned.erase(&child); });
}
