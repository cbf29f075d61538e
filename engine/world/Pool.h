#pragma once
#include "engine/base/Hold.h"
#include "engine/world/Object.h"

// Lends objects and takes them back, so that a swarm costs no memory work. What was given back keeps its fields; the
// next spawn only enables it again, at its template's place.
class Pool {
public:
    // Enable has run when it returns, before any setter of the caller.
    static Object& Spawn(const Template& from, Object& parent);
    template <class T>
    static T* Spawn(const Template& from, Object& parent) {
        return Spawn(from, parent).template GetBelow<T>();
    }
    // At once, or after some game seconds. Counts for this life of the object only; a second time is harmless.
    static void GiveBack(Object& o, float delay = 0);
    // Goes back with the hold, however whoever keeps it ends.
    static Hold Lend(Object& o);
    // One that waits, to be asked what its template says of it.
    static const Object& Sample(const Template& from);
    // Makes objects ahead that have not woken yet.
    static void Prepare(const Template& from, int count);
    // Takes everything back and destroys what ever woke. What was only prepared stays.
    static void Empty();
    static void Step();
    // An object goes for good, and what was lent below it.
    static void Forget(Object& o);
};
