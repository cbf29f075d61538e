#include "panels/UISceneLoader.h"

#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"

COMPONENT(UISceneLoader)

namespace {
// Returns the scene's own panel of this class, or nullptr.
UIBackableView* FindInScene(const std::string& type) {
    for (auto* panel : SceneRoot::GetCurrent()->Owner().FindAllInChildren<UIBackableView>())
        if (panel->Type().Name == type) return panel;
    return nullptr;
}
}  // namespace

UISceneLoader& UISceneLoader::S() {
    static Ref<UISceneLoader> loader;
    if (!loader) loader = World::Find<UISceneLoader>();
    return *loader;
}

UIBackableView* UISceneLoader::Find(const std::string& path) {
    if (!views.contains(path)) {
        UIBackableView* scenePanel = FindInScene(path);
        views[path] = scenePanel ? scenePanel : Create(path);
    }
    return views.at(path);
}

UIBackableView* UISceneLoader::Create(const std::string& path) {
    const Template* panelTemplate = Template::Find(path);
    if (!panelTemplate) return nullptr;
    Object& o = Pool::Spawn(*panelTemplate, *contentTrans);
    auto* panel = o.Get<UIBackableView>();
    if (!panel) {
        Pool::Release(o);
        LogAssert("The template " + path + " has no component for a panel that can be opened");
        return nullptr;
    }
    SceneRoot::GetCurrent()->InitPanels(o);
    Log("Load GUI" + path);
    return panel;
}

void UISceneLoader::LoadUI(const std::string& path, std::function<void(UIBackableView&)> callback) {
    Run(LoadAndShow(path, std::move(callback)));
}

Routine UISceneLoader::LoadAndShow(std::string path, std::function<void(UIBackableView&)> callback) {
    if (!views.contains(path)) co_await NextStep();
    auto* panel = Find(path);
    if (!panel) co_return;
    if (!panel->IsActive()) panel->Show();  // two quick taps can request the same panel twice
    if (callback) callback(*panel);
}
