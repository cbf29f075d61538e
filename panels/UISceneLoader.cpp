/*
 * Finds a panel by name, creates it if the scene has none, and shows it. LoadUI starts a routine
 * that asks FindOrCreatePanel, which looks in `views`, then among the scene's panels by class
 * name, then among the templates. The result is kept even if it is nullptr, so an unknown name is
 * searched for only once.
 */
#include "panels/UISceneLoader.h"

#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"

COMPONENT(UISceneLoader);

namespace {
// Returns the scene's own panel of this class, or nullptr.
UIBackableView* FindPanelInScene(const std::string& className) {
    for (auto* panel : SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<UIBackableView>())
        if (panel->Type().Name == className) return panel;
    return nullptr;
}
}  // namespace

// The static reference is filled again whenever it is empty. The scene must contain a loader,
// because the result is dereferenced.
UISceneLoader& UISceneLoader::S() {
    static Ref<UISceneLoader> loader;
    if (!loader) loader = World::Find<UISceneLoader>();
    return *loader;
}

UIBackableView* UISceneLoader::FindOrCreatePanel(const std::string& panelName) {
    if (!views.contains(panelName)) {
        UIBackableView* scenePanel = FindPanelInScene(panelName);
        views[panelName] = scenePanel ? scenePanel : TryCreatePanel(panelName);
    }
    return views.at(panelName);
}

UIBackableView* UISceneLoader::TryCreatePanel(const std::string& templateName) {
    const Template* panelTemplate = Template::Find(templateName);
    if (!panelTemplate) return nullptr;
    Object& panelObject = Pool::Spawn(*panelTemplate, *contentTrans);
    auto* panel = panelObject.GetComponent<UIBackableView>();
    if (!panel) {
        Pool::Release(panelObject);
        LogFailedAssertion("The template " + templateName + " has no UIBackableView");
        return nullptr;
    }
    // This must happen before the panel is first shown, because Show adds the panel to the back
    // key stack that is connected here.
    SceneRoot::GetCurrent()->InitPanels(panelObject);
    Log("Load GUI" + templateName);
    return panel;
}

void UISceneLoader::LoadUI(const std::string& panelName, std::function<void(UIBackableView&)> onShown) {
    Run(LoadAndShowPanel(panelName, std::move(onShown)));
}

// Takes its arguments by value, because the routine can continue after LoadUI has returned and the
// caller's string is gone.
Routine UISceneLoader::LoadAndShowPanel(std::string panelName, std::function<void(UIBackableView&)> onShown) {
    if (!views.contains(panelName)) co_await NextStep();
    auto* panel = FindOrCreatePanel(panelName);
    if (!panel) co_return;
    if (!panel->IsActive()) panel->Show();  // two quick taps can request the same panel twice
    if (onShown) onShown(*panel);
}
