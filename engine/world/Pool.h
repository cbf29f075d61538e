#pragma once
#include "engine/base/Hold.h"
#include "engine/world/Object.h"

// Lends objects and takes them back, so that a swarm costs no memory work. What was given back keeps its fields; the
// next spawn only enables it again, at its template's place.
class Pool {
public:
    // Enable has run when it returns, before any setter of the caller.
    static Object& Spawn(const Template& source, Object& parent);
    template <class T>
    static T* Spawn(const Template& source, Object& parent) {
        return Spawn(source, parent).template FindInChildren<T>();
    }
    // At once, or after some game seconds. Counts for this life of the object only; a second time is harmless.
    static void Release(Object& object, float delay = 0);
    // Goes back with the hold, however whoever keeps it ends.
    static Hold ReleaseWithHold(Object& object);
    // One that waits, to be asked what its template says of it.
    static const Object& GetSample(const Template& source);
    // Makes objects ahead that have not woken yet.
    static void Preload(const Template& source, int count);
    // Takes everything back and destroys what ever woke. What was only prepared stays.
    static void Clear();
    static void Update();
    // An object goes for good, and what was lent below it.
    static void Remove(Object& object);
};
