#pragma once
#include "engine/world/Object.h"

// Everything that exists.
class World {
public:
    // The current scene; what is made without another place belongs here.
    static Object& GetScene();
    // What outlives scenes.
    static Object& GetPersistentRoot();

    // The first component of a class or contract in the scene or among what is kept, inactive ones too.
    template <class T>
    static T* Find() {
        T* found = GetScene().FindInChildren<T>();
        return found ? found : GetPersistentRoot().FindInChildren<T>();
    }

    // Puts an empty scene in the place of the current one, which goes completely first.
    static void ReplaceScene(std::string name);

private:
    friend class Component;
    friend class Object;
    friend class Pool;
    friend void StepWorld();

    // The world's turns in a step.
    static void Start();
    static void Update();
    static void LateUpdate();
    static void RemoveDestroyed();  // what was destroyed goes
    static void RemoveIdle();       // who rests or never updates is not asked again

    static Object& GetRoot();
    static Object& AddScene(std::string name);
    static void Register(Component& component);
    static void Unregister(bool (*predicate)(Component&));
    static void DestroyNow(Object& object);
    static void DestroyLater(Object& object);
    static void CallSafely(Component& component, void (Component::*method)());
};
