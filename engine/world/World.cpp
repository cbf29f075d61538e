// The tree of all objects:
//
//     World        the root; never changes
//       Kept       objects that remain when the scene changes
//       (scene)    the current scene; ReplaceScene() destroys it and adds a new one
//
// WorldUpdates.cpp updates the components of these objects.
#include "engine/world/World.h"

#include "engine/world/Pool.h"

namespace {
std::vector<Ref<Object>> objectsToDestroy;
Object* scene = nullptr;
}  // namespace

// The root is never deleted, because static objects can still access it when the program ends.
Object& World::GetRoot() {
    static Object* root = [] {
        auto* newRoot = new Object("World");
        newRoot->active = newRoot->isFixed = true;
        return newRoot;
    }();
    return *root;
}

Object& World::AddScene(std::string sceneName) {
    Object& object = GetRoot().AddChild(std::move(sceneName));
    object.isFixed = true;  // a scene never moves, so the positions of its children are world positions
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
    Object& oldScene = GetScene();
    oldScene.SetActive(false);
    DestroyNow(oldScene);
    scene = &AddScene(std::move(sceneName));
}

void World::DestroyAtEndOfStep(Object& object) { objectsToDestroy.push_back(&object); }

void World::DeleteDestroyedObjects() {
    // Use an index, because OnDestroy() can destroy further objects.
    for (size_t i = 0; i < objectsToDestroy.size(); i++)
        if (Object* object = objectsToDestroy[i]) DestroyNow(*object);
    objectsToDestroy.clear();
}

// Must not be called while the components are started or updated, because it removes some of them from the lists.
void World::DestroyNow(Object& object) {
    Pool::OnObjectDestroyed(object);
    object.SetActive(false);
    StopUpdatingIdleComponents();  // removes all components of the object, which are inactive now
    object.ForEachInSubtree(CallOnDestroy);
    object.parent->DeleteChild(object);
}

void World::CallOnDestroy(Object& object) {
    for (auto& component : object.components)
        if (component->awake) CallSafely(*component, &Component::OnDestroy);
}
