#include "engine/world/Object.h"

#include <algorithm>

#include "engine/world/Scheduler.h"
#include "engine/world/World.h"

namespace {
std::vector<uint32_t> lives;  // number of the current life in each slot
std::vector<uint32_t> freeSlots;
}  // namespace

Life Life::Create() {
    if (freeSlots.empty()) {
        freeSlots.push_back(uint32_t(lives.size()));
        lives.push_back(0);
    }
    uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    return {slot, lives[slot]};
}
void Life::End() { Number = ++lives[Slot]; }
void Life::EndAndRelease() {
    ++lives[Slot];
    freeSlots.push_back(Slot);
}
bool Life::IsAlive() const { return lives[Slot] == Number; }

Component::~Component() { Scheduler::StopAll(*this); }

void Component::SetEnabled(bool value) {
    enabled = value;
    if (!owner->active || enabled == live) return;
    if (enabled) owner->Enable();
    else owner->Disable();
}

void Component::Run(Routine routine, Tag tag, Segment segment) {
    RoutineHandle nobodys;
    Run(nobodys, std::move(routine), std::move(tag), segment);
}

void Component::Run(RoutineHandle& handle, Routine routine, Tag tag, Segment segment) {
    Scheduler::Start(handle, *this, std::move(routine), std::move(tag), segment, Scheduler::Lifetime::WithObject);
}

void Component::RunWhileActive(Routine routine, Segment segment) {
    RoutineHandle nobodys;
    RunWhileActive(nobodys, std::move(routine), segment);
}

void Component::RunWhileActive(RoutineHandle& handle, Routine routine, Segment segment) {
    Scheduler::Start(handle, *this, std::move(routine), {}, segment, Scheduler::Lifetime::WhileEnabled);
}

void Component::StopListening(const EventBase& event) {
    for (size_t i = subscriptions.size(); i-- > 0;)
        if (subscriptions[i].IsFor(event)) {
            subscriptions.erase(subscriptions.begin() + long(i));
            return;
        }
}

void Component::ResumeUpdates() {
    if (live) World::Register(*this);  // an inactive component is registered when it becomes active
}

// Only called if the class does not override the method.
void Component::Update() { type->HasUpdate = false; }
void Component::LateUpdate() { type->HasLateUpdate = false; }

Object::Object(std::string name) : Name(std::move(name)) {}

Object::~Object() { life.EndAndRelease(); }

Point Object::ToWorld(Point local) const {
    Point p = local;
    for (const Object* o = this; o; o = o->frame) {
        Vec v = p.ToVec().ScaledBy(o->Scale);
        if (o->Rotation != 0) v = v.Rotated(o->Rotation);
        p = o->Position + v;
    }
    return p;
}

Point Object::ToLocal(Point world) const {
    Vec v = (frame ? frame->ToLocal(world) : world) - Position;
    if (Rotation != 0) v = v.Rotated(-Rotation);
    auto undo = [](float length, float scale) { return scale == 0 ? 0 : length / scale; };
    return {undo(v.X, Scale.X), undo(v.Y, Scale.Y)};
}

float Object::WorldRotation() const {
    float sum = 0;
    for (const Object* o = this; o; o = o->frame) sum += o->Rotation;
    return sum;
}

Vec Object::WorldScale() const {
    Vec scale{1, 1};
    for (const Object* o = this; o; o = o->frame) scale = scale.ScaledBy(o->Scale);
    return scale;
}

int Object::SiblingIndex() const {
    if (!parent) return 0;
    auto& all = parent->children;
    return int(std::find_if(all.begin(), all.end(), [&](auto& c) { return c.get() == this; }) - all.begin());
}

void Object::SetSiblingIndex(int index) {
    if (!parent) return;
    auto& all = parent->children;
    auto from = all.begin() + SiblingIndex(), to = all.begin() + std::clamp(index, 0, int(all.size()) - 1);
    if (from < to) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
}

void Object::SetParent(Object& to, Keep keep) {
    if (keep == Keep::World) {
        Point position = to.ToLocal(WorldPosition());
        Vec above = to.WorldScale(), scale = WorldScale();
        Rotation = WorldRotation() - to.WorldRotation();
        Position = position;
        Scale = {above.X == 0 ? 0 : scale.X / above.X, above.Y == 0 ? 0 : scale.Y / above.Y};
    }
    if (&to == parent) return SetSiblingIndex(int(parent->children.size()));
    auto at = parent->children.begin() + SiblingIndex();
    std::unique_ptr<Object> self = std::move(*at);
    parent->children.erase(at);
    to.Adopt(std::move(self));
}

Object& Object::Adopt(std::unique_ptr<Object> child) {
    Object& o = *child;
    children.push_back(std::move(child));
    o.parent = this;
    o.frame = isFixed ? nullptr : this;
    o.RefreshActive();
    return o;
}

Object& Object::AddChild(std::string name) { return Adopt(std::make_unique<Object>(std::move(name))); }

Component& Object::Add(const ComponentType& type) {
    components.push_back(type.CreateWithPresets());
    Component& c = *components.back();
    c.owner = this;
    c.type = &type;
    if (active) {
        Wake();
        Enable();
    }
    return c;
}

void Object::SetActive(bool value) {
    on = value;
    RefreshActive();
}

// Updates the active state of this object and its children, and calls their OnWake, OnEnable and OnDisable.
void Object::RefreshActive() {
    bool now = on && parent && parent->active;
    if (now == active) return;
    std::function<void(Object&)> mark = [&](Object& o) {
        o.active = o.on && o.parent->active;
        for (auto& child : o.children) mark(*child);
    };
    mark(*this);
    if (now) {
        ForEach([](Object& o) { o.Wake(); });
        ForEach([](Object& o) { o.Enable(); });
    } else {
        ForEach([](Object& o) { o.Disable(); });
    }
}

void Object::Wake() {
    for (size_t i = 0; active && i < components.size(); i++) {
        Component& c = *components[i];
        if (!std::exchange(c.woken, true)) World::CallSafely(c, &Component::OnWake);
    }
}

void Object::Enable() {
    for (size_t i = 0; active && i < components.size(); i++) {
        Component& c = *components[i];
        if (c.live || !c.enabled || !c.woken) continue;
        c.live = true;
        World::Register(c);
        World::CallSafely(c, &Component::OnEnable);
    }
}

void Object::Disable() {
    for (size_t i = 0; i < components.size(); i++) {
        Component& c = *components[i];
        if (!c.live || (active && c.enabled)) continue;
        c.live = false;
        World::CallSafely(c, &Component::OnDisable);
        Scheduler::StopWhileEnabledRoutines(c);
    }
}

void Object::Destroy() { World::DestroyLater(*this); }

Object* Object::Find(std::string_view name) const {
    std::vector<const Object*> row{this};
    while (!row.empty()) {  // breadth-first search, to find the nearest object
        std::vector<const Object*> next;
        for (const Object* o : row)
            for (auto& child : o->children) {
                if (child->Name == name) return child.get();
                next.push_back(child.get());
            }
        row = std::move(next);
    }
    return nullptr;
}

bool Object::WasEverActive() const {
    for (auto& c : components)
        if (c->woken) return true;
    for (auto& child : children)
        if (child->WasEverActive()) return true;
    return false;
}
