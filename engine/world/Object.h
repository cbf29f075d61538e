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

// Base class for the behavior of objects. Fields from the template are set before any virtual method is called.
class Component {
public:
    Component() = default;
    Component(const Component&) = delete;
    virtual ~Component();

    Object& Owner() const { return *owner; }
    const ComponentType& Type() const { return *type; }
    // Whether the component is enabled and its object and all parents of the object are active.
    bool IsActive() const { return active; }
    // Enables or disables only this component, not its object.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled; }

    // Casts this component to another class or interface. Returns nullptr if it is not of that type.
    template <class T>
    T* As();
    // Returns the object's first component of this class or interface, or nullptr.
    template <class T>
    T* GetComponent() const;

    // Starts a routine and runs it up to its first wait. The routine ends when the object is destroyed or returned to
    // the pool.
    void Run(Routine routine, Tag tag = {}, Segment updatePhase = Segment::Update);
    // Stops the previous routine of the handle and starts a new one. The handle is set before the routine runs.
    void Run(RoutineHandle& handle, Routine routine, Tag tag = {}, Segment updatePhase = Segment::Update);
    // Start a routine without a tag.
    void Run(Routine routine, Segment updatePhase) { Run(std::move(routine), Tag(), updatePhase); }
    void Run(RoutineHandle& handle, Routine routine, Segment updatePhase) {
        Run(handle, std::move(routine), Tag(), updatePhase);
    }
    // Starts a routine that also ends when the component becomes inactive.
    void RunWhileActive(Routine routine, Segment updatePhase = Segment::Update);
    void RunWhileActive(RoutineHandle& handle, Routine routine, Segment updatePhase = Segment::Update);

    // Calls the method each time the event is posted, until this object is destroyed. The method takes the arguments of
    // the event, or none.
    template <class T, class... A>
    void Listen(Event<A...>& event, void (T::*method)(A...)) {
        subscriptions.push_back(event.Listen([this, method](A... a) { (static_cast<T*>(this)->*method)(a...); }));
    }
    template <class T, class... A>
        requires(sizeof...(A) > 0)
    void Listen(Event<A...>& event, void (T::*method)()) {
        subscriptions.push_back(event.Listen([this, method](A...) { (static_cast<T*>(this)->*method)(); }));
    }
    // Ends the latest subscription to this event.
    void StopListening(const EventBase& event);

protected:
    // Skips Update() and LateUpdate() from the next step until ResumeUpdates(). Use this for components that are idle
    // most of the time.
    void StopUpdates() { updatesStopped = true; }
    void ResumeUpdates();

    virtual void OnWake() {}     // once, when first active; all objects of the scene or template exist
    virtual void OnEnable() {}   // each time the component becomes active
    virtual void OnStart() {}    // once, before the first update
    virtual void Update();       // called in every step
    virtual void LateUpdate();   // called in every step, after all updates, routines, tweens and physics
    virtual void OnDisable() {}  // each time the component becomes inactive, also when returned to the pool
    virtual void OnDestroy() {}  // called at the end of the step; the object's other components still exist

private:
    friend class Object;
    friend class World;
    friend struct ComponentType;

    Object* owner = nullptr;
    const ComponentType* type = nullptr;
    std::vector<Subscription> subscriptions;
    bool enabled = true, active = false, awake = false, started = false, registered = false, updatesStopped = false;
};

// A node in the tree of objects, with a transform and components.
class Object {
public:
    explicit Object(std::string name = "");
    Object(const Object&) = delete;
    ~Object();

    std::string Name;
    Point Position;      // relative to the parent
    float Rotation = 0;  // degrees counterclockwise
    Vec Scale{1, 1};

    Point WorldPosition() const { return transformParent ? transformParent->ToWorld(Position) : Position; }
    void SetWorldPosition(Point point) { Position = transformParent ? transformParent->ToLocal(point) : point; }
    float WorldRotation() const;
    // Returns the product of this object's scale and the scales of all parents. Ignores their rotation.
    Vec WorldScale() const;
    // Convert between local and world coordinates.
    Point ToWorld(Point local) const;
    Point ToLocal(Point world) const;

    Object* Parent() const { return parent; }
    const std::vector<std::unique_ptr<Object>>& Children() const { return children; }
    enum class KeepTransform { Local, World };
    // Moves this object to another parent, as its last child. KeepTransform::World preserves the position, rotation and
    // scale in the world.
    void SetParent(Object& parent, KeepTransform transformToKeep = KeepTransform::Local);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    // Creates an empty child object.
    Object& AddChild(std::string name);

    // Whether this object itself is active, regardless of its parents.
    bool IsSelfActive() const { return selfActive; }
    // Whether this object and all its parents are active.
    bool IsActive() const { return active; }
    // Activates or deactivates this object with its children. Calls OnWake, OnEnable and OnDisable before it returns.
    void SetActive(bool active);
    // Destroys this object at the end of the step.
    void Destroy();

    // Returns the first component of this class or interface, or nullptr.
    template <class T>
    T* GetComponent() const;
    // Returns the nearest matching component on this object or its parents, or nullptr.
    template <class T>
    T* FindComponentInParents() const;
    // Returns the first matching component on this object or its children, or nullptr. Includes inactive objects.
    template <class T>
    T* FindComponentInChildren() const;
    // Returns all matching components on this object and its children. Includes inactive objects.
    template <class T>
    std::vector<T*> FindComponentsInChildren() const;
    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(GetComponentType<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // Returns the nearest descendant with this name, or nullptr.
    Object* Find(std::string_view name) const;
    // Calls `visit` for this object, then for all its descendants.
    template <class F>
    void ForEachInSubtree(const F& visit) {
        visit(*this);
        for (size_t i = 0; i < children.size(); i++) children[i]->ForEachInSubtree(visit);
    }

    // Whether this object or any of its descendants was ever active.
    bool WasEverActive() const;

    // The template of this object, or null if it was created by code.
    const Template* SourceTemplate = nullptr;

private:
    friend class World;
    friend class Component;
    friend class Pool;
    friend class Template;
    friend ObjectLifetime GetObjectLifetime(const Object&);
    template <class T>
    void CollectComponents(std::vector<T*>& found) const;
    Object& AttachChild(std::unique_ptr<Object> child);
    std::unique_ptr<Object> DetachChild(const Object& child);
    void DeleteChild(const Object& child);
    void ConvertTransformTo(const Object& newParent);
    void UpdateActiveFlags();
    void UpdateActiveState();
    void WakeNewComponents();
    void EnableInactiveComponents();
    void DisableComponents();

    Object* parent = nullptr;
    // The parent, or null if the parent is a scene, because scenes have no transform.
    const Object* transformParent = nullptr;
    std::vector<std::unique_ptr<Object>> children;
    std::vector<std::unique_ptr<Component>> components;
    ObjectLifetime life = ObjectLifetime::Create();
    bool selfActive = true, active = false, isFixed = false;
};

inline ObjectLifetime GetObjectLifetime(const Object& object) { return object.life; }
inline ObjectLifetime GetObjectLifetime(const Component& component) { return GetObjectLifetime(component.Owner()); }

// Uses the slow dynamic_cast only once per component type, because the offset of T is the same in all components of
// that type.
template <class T>
T* Component::As() {
    constexpr ptrdiff_t Unknown = -1, None = -2;
    auto& offsets = ComponentType::OffsetsOf<T>;
    if (offsets.size() < ComponentType::Count) offsets.resize(ComponentType::Count, Unknown);
    ptrdiff_t& offset = offsets[type->Number];
    char* self = reinterpret_cast<char*>(this);
    if (offset == Unknown) {
        T* found = dynamic_cast<T*>(this);
        offset = found ? reinterpret_cast<char*>(found) - self : None;
    }
    return offset == None ? nullptr : reinterpret_cast<T*>(self + offset);
}

template <class T>
T* Object::GetComponent() const {
    for (auto& c : components)
        if (T* found = c->As<T>()) return found;
    return nullptr;
}
template <class T>
T* Object::FindComponentInParents() const {
    for (const Object* o = this; o; o = o->parent)
        if (T* found = o->GetComponent<T>()) return found;
    return nullptr;
}
template <class T>
T* Object::FindComponentInChildren() const {
    if (T* found = GetComponent<T>()) return found;
    for (auto& child : children)
        if (T* found = child->FindComponentInChildren<T>()) return found;
    return nullptr;
}
template <class T>
void Object::CollectComponents(std::vector<T*>& found) const {
    for (auto& c : components)
        if (T* match = c->As<T>()) found.push_back(match);
    for (auto& child : children) child->CollectComponents(found);
}
template <class T>
std::vector<T*> Object::FindComponentsInChildren() const {
    std::vector<T*> found;
    CollectComponents(found);
    return found;
}
template <class T>
T* Component::GetComponent() const {
    return owner->GetComponent<T>();
}

template <class T>
bool fields::SetReference(Object& target, T*& reference) {
    if constexpr (std::same_as<T, Object>) reference = &target;
    else if (T* component = target.GetComponent<T>()) reference = component;
    else return false;
    return true;
}
