#include "engine/world/Object.h"

#include <algorithm>

#include "engine/world/Scheduler.h"
#include "engine/world/World.h"

namespace {
std::vector<uint32_t> currentLives;  // for each slot, the number of its current life
std::vector<uint32_t> freeSlots;

float DivideOrZero(float dividend, float divisor) { return divisor == 0 ? 0 : dividend / divisor; }
}  // namespace

ObjectLifetime ObjectLifetime::Create() {
    if (freeSlots.empty()) {
        freeSlots.push_back(uint32_t(currentLives.size()));
        currentLives.push_back(0);
    }
    uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    return {slot, currentLives[slot]};
}
void ObjectLifetime::End() { Number = ++currentLives[Slot]; }
void ObjectLifetime::EndAndFreeTableSlot() {
    ++currentLives[Slot];
    freeSlots.push_back(Slot);
}
bool ObjectLifetime::IsAlive() const { return currentLives[Slot] == Number; }

Component::~Component() { Scheduler::StopAllRoutines(*this); }

void Component::SetEnabled(bool value) {
    enabled = value;
    if (!owner->active || enabled == active) return;
    if (enabled) owner->EnableInactiveComponents();
    else owner->DisableComponents();
}

void Component::Run(Routine routine, Tag tag, Segment updatePhase) {
    RoutineHandle unusedHandle;
    Run(unusedHandle, std::move(routine), std::move(tag), updatePhase);
}

void Component::Run(RoutineHandle& handle, Routine routine, Tag tag, Segment updatePhase) {
    Scheduler::Start(handle, *this, std::move(routine), std::move(tag), updatePhase, Scheduler::Lifetime::WithObject);
}

void Component::RunWhileActive(Routine routine, Segment updatePhase) {
    RoutineHandle unusedHandle;
    RunWhileActive(unusedHandle, std::move(routine), updatePhase);
}

void Component::RunWhileActive(RoutineHandle& handle, Routine routine, Segment updatePhase) {
    Scheduler::Start(handle, *this, std::move(routine), {}, updatePhase, Scheduler::Lifetime::WhileEnabled);
}

void Component::StopListening(const EventBase& event) {
    for (size_t i = subscriptions.size(); i-- > 0;)
        if (subscriptions[i].IsForEvent(event)) {
            subscriptions.erase(subscriptions.begin() + long(i));
            return;
        }
}

void Component::ResumeUpdates() {
    if (active) World::RegisterForUpdates(*this);  // an inactive component is registered when it becomes active
}

// Only called if the class does not override this method.
void Component::Update() { type->HasUpdate = false; }
void Component::LateUpdate() { type->HasLateUpdate = false; }

Object::Object(std::string name) : Name(std::move(name)) {}

Object::~Object() { life.EndAndFreeTableSlot(); }

Point Object::ToWorld(Point local) const {
    Point p = local;
    for (const Object* object = this; object; object = object->transformParent) {
        Vec v = p.ToVec().ScaledBy(object->Scale);
        if (object->Rotation != 0) v = v.Rotated(object->Rotation);
        p = object->Position + v;
    }
    return p;
}

Point Object::ToLocal(Point world) const {
    Vec offset = (transformParent ? transformParent->ToLocal(world) : world) - Position;
    if (Rotation != 0) offset = offset.Rotated(-Rotation);
    return {DivideOrZero(offset.X, Scale.X), DivideOrZero(offset.Y, Scale.Y)};
}

float Object::WorldRotation() const {
    float sum = 0;
    for (const Object* object = this; object; object = object->transformParent) sum += object->Rotation;
    return sum;
}

Vec Object::WorldScale() const {
    Vec scale{1, 1};
    for (const Object* object = this; object; object = object->transformParent) scale = scale.ScaledBy(object->Scale);
    return scale;
}

int Object::SiblingIndex() const {
    if (!parent) return 0;
    auto& all = parent->children;
    return int(std::find_if(all.begin(), all.end(), [&](auto& component) { return component.get() == this; }) -
               all.begin());
}

void Object::SetSiblingIndex(int index) {
    if (!parent) return;
    auto& all = parent->children;
    auto from = all.begin() + SiblingIndex(), to = all.begin() + std::clamp(index, 0, int(all.size()) - 1);
    if (from < to) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
}

// Changes the local transform so that the object will have the same world transform as a child of `newParent`.
void Object::ConvertTransformTo(const Object& newParent) {
    const Point position = newParent.ToLocal(WorldPosition());
    const Vec worldScale = WorldScale(), parentScale = newParent.WorldScale();
    Rotation = WorldRotation() - newParent.WorldRotation();
    Position = position;
    Scale = {DivideOrZero(worldScale.X, parentScale.X), DivideOrZero(worldScale.Y, parentScale.Y)};
}

void Object::SetParent(Object& newParent, KeepTransform transformToKeep) {
    if (transformToKeep == KeepTransform::World) ConvertTransformTo(newParent);
    const bool isAlreadyChild = &newParent == parent;
    if (isAlreadyChild) SetSiblingIndex(int(parent->children.size()));
    else newParent.AttachChild(parent->DetachChild(*this));
}

// Removes the child from this object without destroying it.
std::unique_ptr<Object> Object::DetachChild(const Object& child) {
    auto position = children.begin() + child.SiblingIndex();
    std::unique_ptr<Object> detached = std::move(*position);
    children.erase(position);
    return detached;
}

// Deletes the child immediately, without calling OnDisable() and OnDestroy().
void Object::DeleteChild(const Object& child) { DetachChild(child).reset(); }

Object& Object::AttachChild(std::unique_ptr<Object> child) {
    Object& object = *child;
    children.push_back(std::move(child));
    object.parent = this;
    object.transformParent = isFixed ? nullptr : this;
    object.UpdateActiveState();
    return object;
}

Object& Object::AddChild(std::string name) { return AttachChild(std::make_unique<Object>(std::move(name))); }

Component& Object::AddComponent(const ComponentType& type) {
    components.push_back(type.CreateWithPresetFieldValues());
    Component& component = *components.back();
    component.owner = this;
    component.type = &type;
    if (active) {
        WakeNewComponents();
        EnableInactiveComponents();
    }
    return component;
}

void Object::SetActive(bool value) {
    selfActive = value;
    UpdateActiveState();
}

void Object::UpdateActiveFlags() {
    active = selfActive && parent->active;
    for (auto& child : children) child->UpdateActiveFlags();
}

// Updates the active state of this object and its children, and calls their OnWake, OnEnable and OnDisable.
void Object::UpdateActiveState() {
    const bool isNowActive = selfActive && parent && parent->active;
    const bool wasActive = active;
    if (isNowActive == wasActive) return;
    UpdateActiveFlags();
    if (isNowActive) {
        ForEachInSubtree([](Object& object) { object.WakeNewComponents(); });
        ForEachInSubtree([](Object& object) { object.EnableInactiveComponents(); });
    } else {
        ForEachInSubtree([](Object& object) { object.DisableComponents(); });
    }
}

void Object::WakeNewComponents() {
    for (size_t i = 0; active && i < components.size(); i++) {
        Component& component = *components[i];
        if (component.awake) continue;
        component.awake = true;
        World::CallSafely(component, &Component::OnWake);
    }
}

void Object::EnableInactiveComponents() {
    for (size_t i = 0; active && i < components.size(); i++) {
        Component& component = *components[i];
        if (component.active || !component.enabled || !component.awake) continue;
        component.active = true;
        World::RegisterForUpdates(component);
        World::CallSafely(component, &Component::OnEnable);
    }
}

void Object::DisableComponents() {
    for (size_t i = 0; i < components.size(); i++) {
        Component& component = *components[i];
        if (!component.active || (active && component.enabled)) continue;
        component.active = false;
        World::CallSafely(component, &Component::OnDisable);
        Scheduler::StopRoutinesOnDisable(component);
    }
}

void Object::Destroy() { World::DestroyAtEndOfStep(*this); }

Object* Object::Find(std::string_view name) const {
    std::deque<const Object*> unsearchedParents{this};  // breadth-first search, to find the nearest object
    while (!unsearchedParents.empty()) {
        const Object* searchedParent = unsearchedParents.front();
        unsearchedParents.pop_front();
        for (auto& child : searchedParent->children) {
            if (child->Name == name) return child.get();
            unsearchedParents.push_back(child.get());
        }
    }
    return nullptr;
}

bool Object::WasEverActive() const {
    for (auto& component : components)
        if (component->awake) return true;
    for (auto& child : children)
        if (child->WasEverActive()) return true;
    return false;
}
