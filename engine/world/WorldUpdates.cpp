// Updates the components in each step:
//
//   1. RegisterForUpdates()           a component becomes active, or continues after StopUpdates()
//   2. StartNewComponents()           calls OnStart(), but only once for each component
//   3. UpdateComponents()             calls Update()
//   4. LateUpdateComponents()         calls LateUpdate()
//   5. StopUpdatingIdleComponents()   forgets components that need no updates until they are registered again
#include "engine/base/Log.h"
#include "engine/world/World.h"

namespace {
// Components are only removed in phase 5, so the other phases can use indexes while components are added at the end.
std::vector<Component*> componentsToStart;
std::vector<Component*> updatedComponents;  // contains each component that is marked as `registered`
}  // namespace

void World::RegisterForUpdates(Component& component) {
    component.updatesStopped = false;
    if (!component.started) componentsToStart.push_back(&component);
    if (component.registered) return;
    component.registered = true;
    updatedComponents.push_back(&component);
}

// Also starts the components that are added during this phase.
void World::StartNewComponents() {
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

void World::StopUpdatingIdleComponents() {
    std::erase_if(componentsToStart, [](const Component* component) { return !component->active; });
    std::erase_if(updatedComponents, [](Component* component) {
        const bool hasUpdates = component->type->HasUpdate || component->type->HasLateUpdate;
        component->registered = component->active && !component->updatesStopped && hasUpdates;
        return !component->registered;
    });
}

void World::CallSafely(Component& component, void (Component::*method)()) {
    try {
        (component.*method)();
    } catch (const std::exception& e) {
        LogException(component.Type().Name + " of " + component.Owner().Name, e);
    }
}
