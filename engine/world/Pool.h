#pragma once
#include "engine/base/ScopedHold.h"
#include "engine/world/Object.h"

// Reuses objects, which saves the time to create and destroy them. Released objects keep the values of their fields.
// Spawn() resets only their transform and activates them.
class Pool {
public:
    // Activates a pooled or new object. OnEnable() is called before this function returns, so the caller can only set
    // values after OnEnable().
    static Object& Spawn(const Template& objectTemplate, Object& parent);
    template <class T>
    static T* Spawn(const Template& objectTemplate, Object& parent) {
        return Spawn(objectTemplate, parent).template FindComponentInChildren<T>();
    }
    // Returns the object to the pool, immediately or after `delay` seconds of game time. Does nothing if the object is
    // already in the pool. Destroys the object if it does not come from the pool.
    static void Release(Object& object, float delay = 0);
    static void ReleaseAfter(Object& object, float delay) { Release(object, delay); }
    // Returns a hold on the object. The object returns to the pool when the hold is released.
    static ScopedHold KeepSpawned(Object& object);
    // Returns an inactive object of this template, to read its initial values.
    static const Object& GetPrototype(const Template& objectTemplate);
    // Creates inactive objects in advance.
    static void Preload(const Template& objectTemplate, int count);
    // Releases all objects. Then destroys all objects in the pool, except for preloaded objects that were never active.
    static void Clear();
    static void Update();
    // Removes a destroyed object and its children from the list of spawned objects.
    static void OnObjectDestroyed(Object& object);

private:
    static void ReturnToPool(Object& object);
    static void EndRoutinesAndReferences(Object& object);
    static void DestroyPreviouslyActiveObjects(std::vector<Object*>& objects);
};
