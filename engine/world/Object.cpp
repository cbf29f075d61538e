#include "engine/world/Object.h"

#include <algorithm>

#include "engine/world/Scheduler.h"
#include "engine/world/World.h"

namespace {
std::vector<uint32_t> currentLives;  // for each slot, the number of its current life
std::vector<uint32_t> freeSlots;
}  // namespace

Life Life::Create() {
    if (freeSlots.empty()) {
        freeSlots.push_back(uint32_t(currentLives.size()));
        currentLives.push_back(0);
    }
    uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    return {slot, currentLives[slot]};
}
void Life::End() { Number = ++currentLives[Slot]; }
void Life::EndAndFreeSlot() {
    ++currentLives[Slot];
    freeSlots.push_back(Slot);
}
bool Life::IsAlive() const { return currentLives[Slot] == Number; }

Component::~Component() { Scheduler::StopAllRoutines(*this); }

void Component::SetEnabled(bool value) {
    enabled = value;
    if (!owner->active || enabled == active) return;
    if (enabled) owner->EnableComponents();
    else owner->DisableComponents();
}

void Component::Run(Routine routine, Tag tag, Segment segment) {
    RoutineHandle unusedHandle;
    Run(unusedHandle, std::move(routine), std::move(tag), segment);
}

void Component::Run(RoutineHandle& handle, Routine routine, Tag tag, Segment segment) {
    Scheduler::Start(handle, *this, std::move(routine), std::move(tag), segment, Scheduler::Lifetime::WithObject);
}

void Component::RunWhileActive(Routine routine, Segment segment) {
    RoutineHandle unusedHandle;
    RunWhileActive(unusedHandle, std::move(routine), segment);
}

void Component::RunWhileActive(RoutineHandle& handle, Routine routine, Segment segment) {
    Scheduler::Start(handle, *this, std::move(routine), {}, segment, Scheduler::Lifetime::WhileEnabled);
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

Object::~Object() { life.EndAndFreeSlot(); }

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
    Vec v = (transformParent ? transformParent->ToLocal(world) : world) - Position;
    if (Rotation != 0) v = v.Rotated(-Rotation);
    auto divide = [](float length, float scale) { return scale == 0 ? 0 : length / scale; };
    return {divide(v.X, Scale.X), divide(v.Y, Scale.Y)};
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

void Object::SetParent(Object& to, KeepTransform transformToKeep) {
    if (transformToKeep == KeepTransform::World) {
        Point position = to.ToLocal(WorldPosition());
        Vec above = to.WorldScale(), scale = WorldScale();
        Rotation = WorldRotation() - to.WorldRotation();
        Position = position;
        Scale = {above.X == 0 ? 0 : scale.X / above.X, above.Y == 0 ? 0 : scale.Y / above.Y};
    }
    if (&to == parent) return SetSiblingIndex(int(parent->children.size()));
    auto position = parent->children.begin() + SiblingIndex();
    std::unique_ptr<Object> self = std::move(*position);
    parent->children.erase(position);
    to.AttachChild(std::move(self));
}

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
    components.push_back(type.CreateWithPresets());
    Component& component = *components.back();
    component.owner = this;
    component.type = &type;
    if (active) {
        WakeComponents();
        EnableComponents();
    }
    return component;
}

void Object::SetActive(bool value) {
    selfActive = value;
    UpdateActiveState();
}

// Updates the active state of this object and its children, and calls their OnWake, OnEnable and OnDisable.
void Object::UpdateActiveState() {
    bool isNowActive = selfActive && parent && parent->active;
    if (isNowActive == active) return;
    std::function<void(Object&)> update = [&](Object& object) {
        object.active = object.selfActive && object.parent->active;
        for (auto& child : object.children) update(*child);
    };
    update(*this);
    if (isNowActive) {
        ForEachInSubtree([](Object& object) { object.WakeComponents(); });
        ForEachInSubtree([](Object& object) { object.EnableComponents(); });
    } else {
        ForEachInSubtree([](Object& object) { object.DisableComponents(); });
    }
}

void Object::WakeComponents() {
    for (size_t i = 0; active && i < components.size(); i++) {
        Component& component = *components[i];
        if (component.awake) continue;
        component.awake = true;
        World::CallSafely(component, &Component::OnWake);
    }
}

void Object::EnableComponents() {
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
    std::vector<const Object*> level{this};
    while (!level.empty()) {  // breadth-first search, to find the nearest object
        std::vector<const Object*> nextLevel;
        for (const Object* object : level)
            for (auto& child : object->children) {
                if (child->Name == name) return child.get();
                nextLevel.push_back(child.get());
            }
        level = std::move(nextLevel);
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
