#pragma once
#include <concepts>
#include <cstdint>

class Component;
class Object;

// Every object has a place in one table that counts its lives; destroying it or giving it back to the pool ends one.
struct Life {
    uint32_t Slot = 0;
    uint32_t Number = 0;

    static Life Create();
    void End();            // what held it from now on holds nothing; the same object may live on
    void EndAndRelease();  // ends it and gives its place to somebody else
    bool IsAlive() const;
};
Life GetLife(const Object& object);
Life GetLife(const Component& component);

// Points to an object, a component or one of its contracts, and reads as nothing once the object was destroyed or
// given back to the pool.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* to) : to(to) {
        if (!to) return;
        if constexpr (requires { GetLife(*to); }) life = GetLife(*to);
        else life = GetLife(dynamic_cast<const Component&>(*to));
    }
    Ref(T& to) : Ref(&to) {}

    T* Get() const { return to && life.IsAlive() ? to : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }

private:
    T* to = nullptr;
    Life life;
};
