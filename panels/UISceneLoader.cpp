#include "panels/UISceneLoader.h"

#include "engine/Log.h"
#include "engine/Pool.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "panels/SceneRoot.h"

COMPONENT(UISceneLoader)

UISceneLoader& UISceneLoader::S() {
    static Ref<UISceneLoader> loader;
    if (!loader) loader = World::Find<UISceneLoader>();
    return *loader;
}

void UISceneLoader::LoadUI(const std::string& path, std::function<void(UIBackableView&)> callback) {
    if (!ShowCached(path, callback)) Run(Load(path, std::move(callback)));
}

bool UISceneLoader::ShowCached(const std::string& path, const std::function<void(UIBackableView&)>& callback) {
    auto found = views.find(path);
    if (found == views.end()) return false;
    found->second->Show();
    if (callback) callback(*found->second);
    return true;
}

Routine UISceneLoader::Load(std::string path, std::function<void(UIBackableView&)> callback) {
    co_await NextStep();
    if (ShowCached(path, callback)) co_return;  // asked for twice at once
    const Template* from = Template::Find(path);
    if (!from) co_return;
    Object& o = Pool::Spawn(*from, *contentTrans);
    auto* panel = o.Get<UIBackableView>();
    if (!panel) {
        Pool::GiveBack(o);
        co_return;
    }
    views[path] = panel;
    if (auto* root = SceneRoot::Current()) root->AddBackableView(*panel);
    panel->Show();
    if (callback) callback(*panel);
    Log("Load GUI" + path);
}
