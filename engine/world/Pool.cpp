// Keeps released objects for reuse, because creating objects is slow. For all other code, a reused object is a new one:
// its routines and all references to it have ended. The life of an object:
//
//   1. Preload() creates the object. It is inactive and waits below the pool's root.
//   2. Spawn() moves it into the scene and activates it.
//   3. Release() brings it back to the pool. Steps 2 and 3 are repeated.
//   4. Clear() destroys the object, for example between two battles.
#include "engine/world/Pool.h"

#include <algorithm>
#include <unordered_map>

#include "engine/world/DelayedReleases.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::unordered_map<const Template*, std::vector<Object*>> available;  // objects that are ready for reuse
std::unordered_map<Object*, uint64_t> spawnNumbers;  // all spawned objects, numbered in the order of their spawn
uint64_t nextSpawnNumber = 0;

// Returns the inactive parent of all objects that wait for reuse.
Object& GetPoolRoot() {
    static Object& root = []() -> Object& {
        Object& newRoot = World::GetPersistentRoot().AddChild("Pool");
        newRoot.SetActive(false);
        return newRoot;
    }();
    return root;
}

// Returns the objects that are ready for reuse. Creates an object first if there is none, so the list is never empty.
std::vector<Object*>& GetAvailableOrPreload(const Template& source) {
    std::vector<Object*>& availableObjects = available[&source];
    if (availableObjects.empty()) Pool::Preload(source, 1);
    return availableObjects;
}

// Whether the object waits for reuse. Its parent alone does not show this: if an object in the pool spawns another
// object as its sibling, the pool's root is also the parent of the spawned object.
bool IsInPool(Object& object) { return object.Parent() == &GetPoolRoot() && !spawnNumbers.contains(&object); }

// Releases all spawned objects in the order in which they were spawned. This order determines which object is reused
// next, so it must be the same in each run.
void ReleaseInSpawnOrder() {
    std::vector<std::pair<Object*, uint64_t>> objectsInOrder(spawnNumbers.begin(), spawnNumbers.end());
    std::ranges::sort(objectsInOrder, {}, &std::pair<Object*, uint64_t>::second);
    for (auto [object, spawnNumber] : objectsInOrder) {
        const bool isStillSpawned = spawnNumbers.contains(object);  // an earlier release may have released it, too
        if (isStillSpawned) Pool::Release(*object);
    }
}
}  // namespace

// Returns an object that stays in the pool, so the next Spawn() can activate it.
const Object& Pool::GetPrototype(const Template& objectTemplate) {
    return *GetAvailableOrPreload(objectTemplate).back();
}

Object& Pool::Spawn(const Template& objectTemplate, Object& parent) {
    std::vector<Object*>& availableObjects = GetAvailableOrPreload(objectTemplate);
    Object& object = *availableObjects.back();
    availableObjects.pop_back();
    spawnNumbers[&object] = nextSpawnNumber++;
    objectTemplate.ResetTransform(object);
    object.SetParent(parent);
    object.SetActive(true);
    return object;
}

ScopedHold Pool::KeepSpawned(Object& object) {
    return ScopedHold([reference = Ref(&object)] {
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

// Also accepts objects that do not come from the pool, so that callers need not know how an object was created.
void Pool::Release(Object& object, float delay) {
    if (delay > 0) {
        DelayedReleases::Add(object, delay);
        return;
    }
    const bool isSpawnedByPool = spawnNumbers.contains(&object);
    if (isSpawnedByPool) ReturnToPool(object);
    else if (!IsInPool(object)) object.Destroy();
}

void Pool::ReturnToPool(Object& object) {
    spawnNumbers.erase(&object);  // first, so that a second release during SetActive() has no effect
    object.SetActive(false);      // while its references are still valid, because OnDisable() can use them
    object.ForEachInSubtree(EndRoutinesAndReferences);
    object.SetParent(GetPoolRoot());
    available[object.SourceTemplate].push_back(&object);
}

// Ends everything that belongs to the current use of the object: its routines, and all references to it.
void Pool::EndRoutinesAndReferences(Object& object) {
    object.DisableComponents();  // necessary if Release() was called while the object was being deactivated
    object.life.End();           // sets all references to null
    for (auto& component : object.components) Scheduler::StopAllRoutines(*component);
}

void Pool::Clear() {
    // Repeat, because a released object can spawn other objects.
    while (!spawnNumbers.empty()) ReleaseInSpawnOrder();
    for (auto& [source, objects] : available) DestroyPreviouslyActiveObjects(objects);
}

// Destroys the objects that were ever active and removes them from the list. All others are still as good as new, so
// the next battle can use them.
void Pool::DestroyPreviouslyActiveObjects(std::vector<Object*>& objects) {
    std::vector<Object*> neverUsedObjects;
    for (Object* object : objects) {
        if (object->WasEverActive()) World::DestroyNow(*object);
        else neverUsedObjects.push_back(object);
    }
    objects = std::move(neverUsedObjects);
}

void Pool::OnObjectDestroyed(Object& object) {
    if (!spawnNumbers.empty()) object.ForEachInSubtree([](Object& child) { spawnNumbers.erase(&child); });
}
