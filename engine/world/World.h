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

    // The phases of a step, called by StepWorld() in this order. WorldUpdates.cpp explains them.
    static void StartNewComponents();
    static void UpdateComponents();
    static void LateUpdateComponents();
    static void DeleteDestroyedObjects();
    static void StopUpdatingIdleComponents();

    static Object& GetRoot();
    static Object& AddScene(std::string sceneName);
    static void RegisterForUpdates(Component& component);
    static void CallOnDestroy(Object& object);
    static void DestroyNow(Object& object);
    static void DestroyAtEndOfStep(Object& object);
    // Calls a method and logs exceptions, so that the other components continue to run.
    static void CallSafely(Component& component, void (Component::*method)());
};
