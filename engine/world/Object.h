#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Geometry.h"
#include "engine/world/ComponentType.h"
#include "engine/world/Ref.h"
#include "engine/world/Routine.h"

class Template;

// What an object can do. All fields are filled before anything below is called.
class Component {
public:
    Component() = default;
    Component(const Component&) = delete;
    virtual ~Component();

    Object& Owner() const { return *owner; }
    const ComponentType& Type() const { return *type; }
    // On and enabled, as are all objects above.
    bool IsActive() const { return live; }
    // Switches this component alone.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled; }

    // This component as another class or a contract; nothing if it is none.
    template <class T>
    T* As();
    // A component on the same object, by class or contract; nothing if there is none.
    template <class T>
    T* Get() const;

    // Starts a routine that ends with this component's object, or when that is given back to the pool. Its first
    // step runs inside this call.
    void Run(Routine routine, Tag tag = {}, Segment segment = Segment::Update);
    // The same under a handle, which names it from its first step on. What still ran under it ends.
    void Run(RoutineHandle& handle, Routine routine, Tag tag = {}, Segment segment = Segment::Update);
    // The same two for a routine that also ends when the component is switched off.
    void RunWhileActive(Routine routine, Segment segment = Segment::Update);
    void RunWhileActive(RoutineHandle& handle, Routine routine, Segment segment = Segment::Update);

    // Calls a method for each post of an event, in order of listening, until the object is destroyed. It takes what the
    // event tells, or nothing.
    template <class T, class... A>
    void Listen(Event<A...>& event, void (T::*method)(A...)) {
        subscriptions.push_back(event.Listen([this, method](A... a) { (static_cast<T*>(this)->*method)(a...); }));
    }
    template <class T, class... A>
        requires(sizeof...(A) > 0)
    void Listen(Event<A...>& event, void (T::*method)()) {
        subscriptions.push_back(event.Listen([this, method](A...) { (static_cast<T*>(this)->*method)(); }));
    }
    // Takes the last such listening back.
    void StopListening(const EventBase& event);

protected:
    // No updates from the next step on, until GoOn: for whoever has nothing to do most of the time.
    void StopUpdates() { updatesStopped = true; }
    void ResumeUpdates();

    virtual void OnWake() {}     // once, when first active; every object of the scene or template exists
    virtual void OnEnable() {}   // each time it becomes live, before the call that made it so returns
    virtual void OnStart() {}    // once, before its first update
    virtual void Update();       // every step
    virtual void LateUpdate();   // every step, after all updates, routines and physics
    virtual void OnDisable() {}  // each time it stops being live; the pool counts too
    virtual void OnDestroy() {}  // at the end of the frame; other components of the object still exist

private:
    friend class Object;
    friend class World;
    friend struct ComponentType;

    Object* owner = nullptr;
    const ComponentType* type = nullptr;
    std::vector<Subscription> subscriptions;
    bool enabled = true, live = false, woken = false, started = false, enlisted = false, updatesStopped = false;
};

// A node in the tree of everything that exists: a place, a switch and components.
class Object {
public:
    explicit Object(std::string name = "");
    Object(const Object&) = delete;
    ~Object();

    std::string Name;
    Point Position;      // in the space of the object above
    float Rotation = 0;  // degrees against the clock
    Vec Scale{1, 1};

    Point WorldPosition() const { return frame ? frame->ToWorld(Position) : Position; }
    void SetWorldPosition(Point point) { Position = frame ? frame->ToLocal(point) : point; }
    float WorldRotation() const;
    // The scales of all objects above and its own, without regard to turned ones between.
    Vec WorldScale() const;
    // A place in this object's space, seen from the world, and back.
    Point ToWorld(Point local) const;
    Point ToLocal(Point world) const;

    Object* Parent() const { return parent; }
    const std::vector<std::unique_ptr<Object>>& Children() const { return children; }
    enum class Keep { Local, World };
    // Hangs it below another object, as its last child.
    void SetParent(Object& parent, Keep keep = Keep::Local);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    // A new empty object below this one.
    Object& AddChild(std::string name);

    // Its own switch.
    bool IsSelfActive() const { return on; }
    // On, as are all objects above.
    bool IsActive() const { return active; }
    // Switches it with all below; wake and enable run inside the call.
    void SetActive(bool active);
    // At the end of this frame.
    void Destroy();

    // Components by class or contract; nothing if there is none.
    template <class T>
    T* Get() const;
    // The nearest one on this object or above.
    template <class T>
    T* FindInParents() const;
    // The first one on this object or below, inactive ones too.
    template <class T>
    T* FindInChildren() const;
    // All on this object and below, inactive ones too.
    template <class T>
    std::vector<T*> FindAllInChildren() const;
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(ComponentTypeOf<T>()));
    }
    Component& Add(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // The nearest object of that name below this one; nothing if there is none.
    Object* Find(std::string_view name) const;
    // Calls back for this object and all below, from above.
    template <class F>
    void ForEach(const F& visit) {
        visit(*this);
        for (size_t i = 0; i < children.size(); i++) children[i]->ForEach(visit);
    }

    // Whether anything on it or below was ever active.
    bool WasEverActive() const;

    // The template it was made from; nothing for an object made by hand.
    const Template* Source = nullptr;

private:
    friend class World;
    friend class Component;
    friend class Pool;
    friend class Template;
    friend Life GetLife(const Object&);
    template <class T>
    void Collect(std::vector<T*>& found) const;
    Object& Adopt(std::unique_ptr<Object> child);
    void RefreshActive();
    void Wake();
    void Enable();
    void Disable();

    Object* parent = nullptr;
    const Object* frame = nullptr;  // the parent, if that can be anywhere; scenes never move
    std::vector<std::unique_ptr<Object>> children;
    std::vector<std::unique_ptr<Component>> components;
    Life life = Life::Create();
    bool on = true, active = false, isFixed = false;
};

inline Life GetLife(const Object& object) { return object.life; }
inline Life GetLife(const Component& component) { return GetLife(component.Owner()); }

// All components of one type hold a T at the same place, so the slow dynamic_cast is asked only once for each type.
template <class T>
T* Component::As() {
    constexpr ptrdiff_t unknown = -1, none = -2;
    auto& places = ComponentType::OffsetsOf<T>;
    if (places.size() < ComponentType::Count) places.resize(ComponentType::Count, unknown);
    ptrdiff_t& place = places[type->Number];
    char* self = reinterpret_cast<char*>(this);
    if (place == unknown) {
        T* found = dynamic_cast<T*>(this);
        place = found ? reinterpret_cast<char*>(found) - self : none;
    }
    return place == none ? nullptr : reinterpret_cast<T*>(self + place);
}

template <class T>
T* Object::Get() const {
    for (auto& c : components)
        if (T* found = c->As<T>()) return found;
    return nullptr;
}
template <class T>
T* Object::FindInParents() const {
    for (const Object* o = this; o; o = o->parent)
        if (T* found = o->Get<T>()) return found;
    return nullptr;
}
template <class T>
T* Object::FindInChildren() const {
    if (T* found = Get<T>()) return found;
    for (auto& child : children)
        if (T* found = child->FindInChildren<T>()) return found;
    return nullptr;
}
template <class T>
void Object::Collect(std::vector<T*>& found) const {
    for (auto& c : components)
        if (T* match = c->As<T>()) found.push_back(match);
    for (auto& child : children) child->Collect(found);
}
template <class T>
std::vector<T*> Object::FindAllInChildren() const {
    std::vector<T*> found;
    Collect(found);
    return found;
}
template <class T>
T* Component::Get() const {
    return owner->Get<T>();
}

template <class T>
bool fields::SetReference(Object& found, T*& to) {
    if constexpr (std::same_as<T, Object>) to = &found;
    else if (T* component = found.Get<T>()) to = component;
    else return false;
    return true;
}
