#pragma once
#include "engine/world/Object.h"

// The root of all objects. Calls the update methods of their components.
class World {
public:
    // Returns the current scene, the default parent of new objects.
    static Object& GetScene();
    // Returns the parent of objects that remain when the scene changes.
    static Object& GetPersistentRoot();

    // Returns the first component of this class or interface, or nullptr. Searches the scene and the persistent
    // objects, including inactive ones.
    template <class T>
    static T* Find() {
        T* found = GetScene().FindComponentInChildren<T>();
        return found ? found : GetPersistentRoot().FindComponentInChildren<T>();
    }

    // Destroys the current scene and creates an empty one.
    static void ReplaceScene(std::string sceneName);

private:
    friend class Component;
    friend class Object;
    friend class Pool;
    friend void StepWorld();

    // The phases of a step, called by StepWorld().
    static void StartNewComponents();
    static void UpdateComponents();
    static void LateUpdateComponents();
    static void DeleteDestroyedObjects();      // deletes the objects that were destroyed in this step
    static void StopUpdatingIdleComponents();  // removes components without updates from the update list

    static Object& GetRoot();
    static Object& AddScene(std::string sceneName);
    static void RegisterForUpdates(Component& component);
    static void UnregisterMatching(bool (*predicate)(Component&));
    // Removes all inactive components from the update list. They are added again when they become active.
    static void UnregisterInactiveComponents();
    static void CallOnDestroy(Object& object);
    static void DestroyNow(Object& object);
    static void DestroyAtEndOfStep(Object& object);
    static void CallSafely(Component& component, void (Component::*method)());
};
