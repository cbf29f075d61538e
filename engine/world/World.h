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
        T* found = GetScene().FindInChildren<T>();
        return found ? found : GetPersistentRoot().FindInChildren<T>();
    }

    // Destroys the current scene and creates an empty one.
    static void ReplaceScene(std::string name);

private:
    friend class Component;
    friend class Object;
    friend class Pool;
    friend void StepWorld();

    // The phases of a step, called by StepWorld().
    static void Start();
    static void Update();
    static void LateUpdate();
    static void RemoveDestroyed();  // deletes the objects that were destroyed in this step
    static void RemoveIdle();       // removes components without updates from the update list

    static Object& GetRoot();
    static Object& AddScene(std::string name);
    static void Register(Component& component);
    static void Unregister(bool (*predicate)(Component&));
    static void DestroyNow(Object& object);
    static void DestroyLater(Object& object);
    static void CallSafely(Component& component, void (Component::*method)());
};
