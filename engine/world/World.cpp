#include "engine/world/World.h"

#include "engine/base/Log.h"
#include "engine/world/Pool.h"

namespace {
std::vector<Component*> updating, starting;
std::vector<Ref<Object>> destroying;
Object* scene = nullptr;
}  // namespace

// The root is never freed: statics elsewhere may still look at it when the program ends.
Object& World::Root() {
    static Object* root = [] {
        auto* r = new Object("World");
        r->active = r->isFixed = true;
        return r;
    }();
    return *root;
}

Object& World::AddScene(std::string name) {
    Object& o = Root().AddChild(std::move(name));
    o.isFixed = true;
    return o;
}

Object& World::Kept() {
    static Object& kept = AddScene("Kept");
    return kept;
}

Object& World::Scene() {
    if (!scene) scene = &AddScene("");
    return *scene;
}

void World::ReplaceScene(std::string name) {
    Pool::Empty();
    Object& old = Scene();
    old.SetActive(false);
    DestroyNow(old);
    scene = &AddScene(std::move(name));
}

void World::Enlist(Component& c) {
    c.rests = false;
    if (!c.started) starting.push_back(&c);
    if (std::exchange(c.enlisted, true)) return;
    updating.push_back(&c);
}

// An error ends that call alone, never the frame.
void World::Guard(Component& c, void (Component::*call)()) {
    try {
        (c.*call)();
    } catch (const std::exception& e) {
        LogException(c.Type().Name + " of " + c.Owner().Name, e);
    }
}

void World::Start() {
    for (size_t i = 0; i < starting.size(); i++) {  // a start may make more that start
        Component& c = *starting[i];
        if (!c.live || c.started) continue;
        c.started = true;
        Guard(c, &Component::OnStart);
    }
    starting.clear();
}

void World::Update() {
    for (size_t i = 0, count = updating.size(); i < count; i++)
        if (updating[i]->live) Guard(*updating[i], &Component::Update);
}

void World::LateUpdate() {
    for (size_t i = 0, count = updating.size(); i < count; i++)
        if (updating[i]->live && updating[i]->type->LateUpdates) Guard(*updating[i], &Component::LateUpdate);
}

void World::Sweep() {
    for (size_t i = 0; i < destroying.size(); i++)
        if (Object* o = destroying[i]) DestroyNow(*o);
    destroying.clear();
}

void World::DropIdle() {
    Forget([](Component& c) { return !c.live || c.rests || (!c.type->Updates && !c.type->LateUpdates); });
}

void World::Forget(bool (*which)(Component&)) {
    std::erase_if(updating, [&](Component* c) {
        if (!which(*c)) return false;
        c->enlisted = false;
        return true;
    });
    std::erase_if(starting, [](Component* c) { return !c->live; });
}

void World::DestroyLater(Object& o) { destroying.push_back(&o); }

void World::DestroyNow(Object& o) {
    Pool::Forget(o);
    o.SetActive(false);
    Forget([](Component& c) { return !c.live; });
    o.ForEach([](Object& below) {
        for (auto& c : below.components)
            if (c->woken) Guard(*c, &Component::OnDestroy);
    });
    auto& siblings = o.parent->children;
    auto at = siblings.begin() + o.SiblingIndex();
    std::unique_ptr<Object> gone = std::move(*at);
    siblings.erase(at);
}
