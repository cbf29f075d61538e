// Adds the script command `open`, which opens a panel without its button. The panel can already be part of the scene.
// Otherwise, its template must have the panel's name.
#include "engine/base/Time.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UISceneLoader.h"

namespace {
// Shows the object's panel. Returns false if the object is not a panel.
bool TryShowPanel(Object& object) {
    // Panels that the back key closes derive from UIBackableView, and all others from UIView.
    auto* closablePanel = object.GetComponent<UIBackableView>();
    auto* otherPanel = object.GetComponent<UIView>();
    if (closablePanel) closablePanel->Show();
    else if (otherPanel) otherPanel->Show();
    return closablePanel || otherPanel;
}

// Shows the first panel with this name. Returns false if the current scene has no such panel.
bool TryShowPanelInScene(const std::string& panelName) {
    return std::ranges::any_of(Script::FindObjects(panelName), [](Object* object) { return TryShowPanel(*object); });
}

// Returns the name of the panel that a template describes: "UIDailyGift" for "Prefabs/UI/UIDailyGift-Prefab".
std::string GetPanelName(const Template& panelTemplate) {
    const std::string& path = panelTemplate.Name;
    const std::string fileName = path.substr(path.rfind('/') + 1);
    return fileName.substr(0, fileName.find('-'));
}

const Template& GetPanelTemplate(const std::string& panelName) {
    for (const Template* candidate : Template::GetAll())
        if (candidate->IsScreen() && GetPanelName(*candidate) == panelName) return *candidate;
    throw ScriptError{"there is no panel " + panelName};
}

void CreateAndShowPanel(const std::string& panelName) {
    constexpr int stepsUntilPanelIsVisible = 2;
    const Template& panelTemplate = GetPanelTemplate(panelName);
    if (!World::Find<UISceneLoader>()) throw ScriptError{"this scene has no UISceneLoader, which creates panels"};
    OpenPanel(panelTemplate.Name);
    Script::SimulateGame(double(stepsUntilPanelIsVisible) / Time::StepsPerSecond);
}

void ShowPanel(ScriptWords& words) {
    const std::string panelName = words.ReadNextText();
    if (!TryShowPanelInScene(panelName)) CreateAndShowPanel(panelName);
}
const ScriptCommand open("open PANEL", "opens a panel directly", ShowPanel);
}  // namespace
