#pragma once
#include "engine/world/Object.h"

// Everything that exists, and the step that moves it on.
class World {
public:
    // The current scene; what is made without another place belongs here.
    static Object& Scene();
    // What outlives scenes.
    static Object& Kept();

    // One step of 1/60 s: starts, updates, routines, motion, physics, late updates; then what was destroyed goes.
    static void Step();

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
    static Object& Root();
    static void Enlist(Component& c);
    static void Forget(bool (*which)(Component&));
    static void DestroyNow(Object& o);
    static void DestroyLater(Object& o);
    static void Guard(Component& c, void (Component::*call)());
};
