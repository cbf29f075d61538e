#pragma once
#include <concepts>
#include <cstdint>

class Component;
class Object;

// Identifies one life of an object. When the object is destroyed or returned to the pool, its life ends and all
// references to it become null.
struct Life {
    uint32_t Slot = 0;
    uint32_t Number = 0;

    static Life Create();
    void End();             // invalidates all references; the object itself can be reused
    void EndAndFreeSlot();  // invalidates all references and frees the slot
    bool IsAlive() const;
};
Life GetLife(const Object& object);
Life GetLife(const Component& component);

// A reference to an object, component or interface. It becomes null when the object is destroyed or returned to the
// pool.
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
