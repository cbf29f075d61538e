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
std::vector<Object*>& GetOrCreateAvailable(const Template& source) {
    std::vector<Object*>& availableObjects = available[&source];
    if (availableObjects.empty()) Pool::Preload(source, 1);
    return availableObjects;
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

const Object& Pool::GetSampleObject(const Template& objectTemplate) {
    return *GetOrCreateAvailable(objectTemplate).back();
}

Object& Pool::Spawn(const Template& objectTemplate, Object& parent) {
    std::vector<Object*>& availableObjects = GetOrCreateAvailable(objectTemplate);
    Object& object = *availableObjects.back();
    availableObjects.pop_back();
    spawned[&object] = spawnCount;
    spawnCount++;
    objectTemplate.ResetTransform(object);
    object.SetParent(parent);
    object.SetActive(true);
    return object;
}

Hold Pool::KeepSpawned(Object& object) {
    return Hold([reference = Ref(&object)] {
        if (Object* spawnedObject = reference) Release(*spawnedObject);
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
    if (delay > 0) {
        delayedReleases.push_back({.Target = &object, .ReleaseTime = Time::Now() + delay});
        return;
    }
    const bool wasSpawnedByPool = spawned.erase(&object) > 0;
    const bool isAlreadyInPool = object.Parent() == &GetPoolRoot();
    if (wasSpawnedByPool) ReturnToPool(object);
    else if (!isAlreadyInPool) object.Destroy();
}

void Pool::ReturnToPool(Object& object) {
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
    // Use an index, because releasing an object can add further delayed releases.
    for (size_t i = 0; i < delayedReleases.size(); i++) {
        Object* object = delayedReleases[i].Target;
        const bool isDue = Time::HasReached(delayedReleases[i].ReleaseTime);
        if (object && isDue) Release(*object);
    }
    std::erase_if(delayedReleases, [](const DelayedRelease& release) { return !release.Target; });
}

void Pool::Clear() {
    while (!spawned.empty()) ReleaseAll();
    for (auto& [source, objects] : available) {
        std::vector<Object*> unusedObjects;
        for (Object* object : objects) {
            if (object->WasEverActive()) World::DestroyNow(*object);
            else unusedObjects.push_back(object);
        }
        objects = std::move(unusedObjects);
    }
}

void Pool::OnObjectDestroyed(Object& object) {
    if (!spawned.empty()) object.ForEachInSubtree([](Object& child) { spawned.erase(&child); });
}
