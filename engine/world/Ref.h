#pragma once
#include <concepts>
#include <cstdint>

class Component;
class Object;

// Identifies one life of an object. When the object is destroyed or returned to the pool, its life ends and all
// references to it become null.
struct ObjectLifetime {
    uint32_t Slot = 0;
    uint32_t Number = 0;

    static ObjectLifetime Create();
    void End();                  // invalidates all references; the object itself can be reused
    void EndAndFreeTableSlot();  // invalidates all references and frees the slot
    bool IsAlive() const;
};
ObjectLifetime GetObjectLifetime(const Object& object);
ObjectLifetime GetObjectLifetime(const Component& component);

// A reference to an object, component or interface. It becomes null when the object is destroyed or returned to the
// pool.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* to) : to(to) {
        if (!to) return;
        if constexpr (requires { GetObjectLifetime(*to); }) life = GetObjectLifetime(*to);
        else life = GetObjectLifetime(dynamic_cast<const Component&>(*to));
    }
    Ref(T& to) : Ref(&to) {}

    T* Get() const { return to && life.IsAlive() ? to : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }

private:
    T* to = nullptr;
    ObjectLifetime life;
};
