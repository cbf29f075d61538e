// The tree of all objects, and the lists of components that are updated in each step. These flags of a component decide
// which of its methods are called:
//
//     active          it and its object are active
//     awake           OnWake() was called
//     started         OnStart() was called, so Update() may follow
//     registered      it is in `updatedComponents`
//     updatesStopped  it does not need updates at the moment, so it leaves the list at the end of the step
#include "engine/world/World.h"

#include "engine/base/Log.h"
#include "engine/world/Pool.h"

namespace {
// New components are added at the end. Components are removed only between the phases of a step, because
// UpdateComponents() and LateUpdateComponents() use indexes.
std::vector<Component*> updatedComponents;
std::vector<Component*> componentsToStart;
std::vector<Ref<Object>> objectsToDestroy;
Object* scene = nullptr;

// Inactive components are added again when they become active.
void SkipStartOfInactiveComponents() {
    std::erase_if(componentsToStart, [](const Component* component) { return !component->IsActive(); });
}
}  // namespace

// Returns the root of all objects. The root is never deleted, because static objects can still access it when the
// program ends.
Object& World::GetRoot() {
    static Object* root = [] {
        auto* r = new Object("World");
        r->active = r->isFixed = true;
        return r;
    }();
    return *root;
}

Object& World::AddScene(std::string sceneName) {
    Object& object = GetRoot().AddChild(std::move(sceneName));
    object.isFixed = true;
    return object;
}

Object& World::GetPersistentRoot() {
    static Object& persistentRoot = AddScene("Kept");
    return persistentRoot;
}

Object& World::GetScene() {
    if (!scene) scene = &AddScene("");
    return *scene;
}

void World::ReplaceScene(std::string sceneName) {
    Pool::Clear();
    Object& old = GetScene();
    old.SetActive(false);
    DestroyNow(old);
    scene = &AddScene(std::move(sceneName));
}

void World::RegisterForUpdates(Component& component) {
    component.updatesStopped = false;
    if (!component.started) componentsToStart.push_back(&component);
    if (component.registered) return;
    component.registered = true;
    updatedComponents.push_back(&component);
}

// Calls a method and logs exceptions, so that the other components continue to run.
void World::CallSafely(Component& component, void (Component::*method)()) {
    try {
        (component.*method)();
    } catch (const std::exception& e) {
        LogException(component.Type().Name + " of " + component.Owner().Name, e);
    }
}

void World::StartNewComponents() {
    // Use an index, because OnStart() can create further components.
    for (size_t i = 0; i < componentsToStart.size(); i++) {
        Component& component = *componentsToStart[i];
        if (!component.active || component.started) continue;
        component.started = true;
        CallSafely(component, &Component::OnStart);
    }
    componentsToStart.clear();
}

// Does not update components that are added during this phase. They have to start first.
void World::UpdateComponents() {
    for (size_t i = 0, count = updatedComponents.size(); i < count; i++)
        if (updatedComponents[i]->active) CallSafely(*updatedComponents[i], &Component::Update);
}

void World::LateUpdateComponents() {
    for (size_t i = 0, count = updatedComponents.size(); i < count; i++)
        if (updatedComponents[i]->active && updatedComponents[i]->type->HasLateUpdate)
            CallSafely(*updatedComponents[i], &Component::LateUpdate);
}

void World::DeleteDestroyedObjects() {
    for (size_t i = 0; i < objectsToDestroy.size(); i++)
        if (Object* object = objectsToDestroy[i]) DestroyNow(*object);
    objectsToDestroy.clear();
}

void World::StopUpdatingIdleComponents() {
    SkipStartOfInactiveComponents();
    UnregisterMatching([](Component& component) {
        const bool hasNothingToUpdate = !component.type->HasUpdate && !component.type->HasLateUpdate;
        return !component.active || component.updatesStopped || hasNothingToUpdate;
    });
}

// Removes all matching components from the update list.
void World::UnregisterMatching(bool (*predicate)(Component&)) {
    std::erase_if(updatedComponents, [&](Component* component) {
        if (!predicate(*component)) return false;
        component->registered = false;
        return true;
    });
}

void World::DestroyAtEndOfStep(Object& object) { objectsToDestroy.push_back(&object); }

void World::UnregisterInactiveComponents() {
    SkipStartOfInactiveComponents();
    UnregisterMatching([](Component& component) { return !component.active; });
}

void World::CallOnDestroy(Object& object) {
    for (auto& component : object.components)
        if (component->awake) CallSafely(*component, &Component::OnDestroy);
}

void World::DestroyNow(Object& object) {
    Pool::OnObjectDestroyed(object);
    object.SetActive(false);
    UnregisterInactiveComponents();  // all components of the object are inactive now
    object.ForEachInSubtree(CallOnDestroy);
    object.parent->DeleteChild(object);
}
