#pragma once
#include "engine/world/Object.h"

// Everything that exists.
class World {
public:
    // The current scene; what is made without another place belongs here.
    static Object& Scene();
    // What outlives scenes.
    static Object& Kept();

    // The first component of a class or contract in the scene or among what is kept, inactive ones too.
    template <class T>
    static T* Find() {
        T* found = Scene().GetBelow<T>();
        return found ? found : Kept().GetBelow<T>();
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
    static void Sweep();     // what was destroyed goes
    static void DropIdle();  // who rests or never updates is not asked again

    static Object& Root();
    static Object& AddScene(std::string name);
    static void Enlist(Component& c);
    static void Forget(bool (*which)(Component&));
    static void DestroyNow(Object& o);
    static void DestroyLater(Object& o);
    static void Guard(Component& c, void (Component::*call)());
};
