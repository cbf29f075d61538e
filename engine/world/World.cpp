#include "engine/world/World.h"

#include "engine/base/Log.h"
#include "engine/world/Pool.h"

namespace {
std::vector<Component*> updating, starting;
std::vector<Ref<Object>> destroying;
Object* scene = nullptr;
}  // namespace

// Returns the root of all objects. It is never deleted, because static objects can still access it when the program
// ends.
Object& World::GetRoot() {
    static Object* root = [] {
        auto* r = new Object("World");
        r->active = r->isFixed = true;
        return r;
    }();
    return *root;
}

Object& World::AddScene(std::string name) {
    Object& o = GetRoot().AddChild(std::move(name));
    o.isFixed = true;
    return o;
}

Object& World::GetPersistentRoot() {
    static Object& kept = AddScene("Kept");
    return kept;
}

Object& World::GetScene() {
    if (!scene) scene = &AddScene("");
    return *scene;
}

void World::ReplaceScene(std::string name) {
    Pool::Clear();
    Object& old = GetScene();
    old.SetActive(false);
    DestroyNow(old);
    scene = &AddScene(std::move(name));
}

void World::Register(Component& component) {
    component.updatesStopped = false;
    if (!component.started) starting.push_back(&component);
    if (std::exchange(component.enlisted, true)) return;
    updating.push_back(&component);
}

// Calls a method and logs exceptions, so that the other components continue to run.
void World::CallSafely(Component& component, void (Component::*method)()) {
    try {
        (component.*method)();
    } catch (const std::exception& e) {
        LogException(component.Type().Name + " of " + component.Owner().Name, e);
    }
}

void World::Start() {
    for (size_t i = 0; i < starting.size(); i++) {  // OnStart() can create further components
        Component& c = *starting[i];
        if (!c.live || c.started) continue;
        c.started = true;
        CallSafely(c, &Component::OnStart);
    }
    starting.clear();
}

void World::Update() {
    for (size_t i = 0, count = updating.size(); i < count; i++)
        if (updating[i]->live) CallSafely(*updating[i], &Component::Update);
}

void World::LateUpdate() {
    for (size_t i = 0, count = updating.size(); i < count; i++)
        if (updating[i]->live && updating[i]->type->HasLateUpdate) CallSafely(*updating[i], &Component::LateUpdate);
}

void World::RemoveDestroyed() {
    for (size_t i = 0; i < destroying.size(); i++)
        if (Object* o = destroying[i]) DestroyNow(*o);
    destroying.clear();
}

void World::RemoveIdle() {
    Unregister(
        [](Component& c) { return !c.live || c.updatesStopped || (!c.type->HasUpdate && !c.type->HasLateUpdate); });
}

void World::Unregister(bool (*predicate)(Component&)) {
    std::erase_if(updating, [&](Component* c) {
        if (!predicate(*c)) return false;
        c->enlisted = false;
        return true;
    });
    std::erase_if(starting, [](Component* c) { return !c->live; });
}

void World::DestroyLater(Object& object) { destroying.push_back(&object); }

void World::DestroyNow(Object& object) {
    Pool::Remove(object);
    object.SetActive(false);
    Unregister([](Component& c) { return !c.live; });
    object.ForEach([](Object& below) {
        for (auto& c : below.components)
            if (c->woken) CallSafely(*c, &Component::OnDestroy);
    });
    auto& siblings = object.parent->children;
    auto at = siblings.begin() + object.SiblingIndex();
    std::unique_ptr<Object> gone = std::move(*at);
    siblings.erase(at);
}
