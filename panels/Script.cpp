// Test script commands and conditions for panels.
#include "engine/script/Script.h"

#include "engine/base/Time.h"
#include "engine/pictures/TaggedText.h"
#include "engine/screen/VisibilityTracker.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/UIReward.h"

namespace {
const ScriptCondition isToastVisible("toast TEXT", "a toast with this text is visible", [](ScriptWords& words) {
    auto comparison = words.ReadComparison();
    auto* toast = World::Find<UIToast>();
    const bool hasToast = toast && toast->m_ObjContent->IsActive();
    if (!hasToast) return ScriptResult{.IsTrue = false, .Actual = "no toast"};
    return comparison.Check(RemoveTags(toast->m_TxtContent->GetShownText()));
});

void WaitUntilBackKeyIsAccepted(const AndroidBackButton& backButton) {
    auto isAccepted = [&backButton] { return ScriptResult{.IsTrue = backButton.AcceptsPress()}; };
    Script::WaitUntil(isAccepted, backButton.GetInputDelay() + Time::Step);
}

void PressBack(ScriptWords& words) {
    bool shouldWait = !Script::TryReadImmediateOption(words);
    SceneRoot* sceneRoot = SceneRoot::GetCurrent();
    if (shouldWait && sceneRoot) WaitUntilBackKeyIsAccepted(sceneRoot->AndroidBackButton);
    Script::PressBackKey();
}
const ScriptCommand back("back [at once]", "presses the back key as soon as the game accepts it", PressBack);

// Returns the name of the pop-up that a template describes: "UIDailyGift" for "Prefabs/UI/UIDailyGift-Prefab".
std::string GetPopUpName(const Template& popUpTemplate) {
    const std::string& path = popUpTemplate.Name;
    std::string fileName = path.substr(path.rfind('/') + 1);
    return fileName.substr(0, fileName.find('-'));
}

const Template& GetPopUpTemplate(const std::string& popUpName) {
    for (const Template* candidate : Template::GetAll())
        if (candidate->IsScreen() && GetPopUpName(*candidate) == popUpName) return *candidate;
    throw ScriptError{"there is no panel " + popUpName};
}

// Shows the object's panel. Returns false if the object has no component of this class.
template <class PanelClass>
bool TryShowPanel(Object& object) {
    auto* panel = object.GetComponent<PanelClass>();
    if (panel) panel->Show();
    return panel != nullptr;
}

// Shows the first panel with this name. Returns false if the current scene has no such panel. Panels that the back key
// closes derive from UIBackableView, and all others from UIView.
bool TryShowPanelInScene(const std::string& panelName) {
    for (Object* object : Script::FindObjects(panelName)) {
        const bool isShown = TryShowPanel<UIBackableView>(*object) || TryShowPanel<UIView>(*object);
        if (isShown) return true;
    }
    return false;
}

void LoadPopUp(const std::string& popUpName) {
    const Template& popUpTemplate = GetPopUpTemplate(popUpName);
    if (!World::Find<UISceneLoader>()) throw ScriptError{"this scene has no UISceneLoader for pop-ups"};
    OpenPanel(popUpTemplate.Name);
    Script::SimulateGame(2. / Time::StepsPerSecond);  // the pop-up appears in the second step
}

void ShowPanelByName(ScriptWords& words) {
    std::string panelName = words.ReadNextText();
    if (!TryShowPanelInScene(panelName)) LoadPopUp(panelName);
}
const ScriptCommand open("open PANEL", "opens a panel directly", ShowPanelByName);

std::vector<LootData> ReadRewards(ScriptWords& words) {
    std::vector<LootData> rewards;
    while (words.HasMoreWords()) {
        std::string rewardText = words.ReadNextText();
        LootData reward;
        const bool isReward = FromText(rewardText, reward);
        if (!isReward) throw ScriptError{rewardText + " is no reward"};
        rewards.push_back(reward);
    }
    return rewards;
}

void GrantAndShowRewards(ScriptWords& words) {
    std::vector<LootData> rewards = ReadRewards(words);
    auto* rewardPopUp = World::Find<UIReward>();
    if (!rewardPopUp) throw ScriptError{"this scene has no reward pop-up"};
    rewardPopUp->GrantAndShow(rewards);
}
const ScriptCommand reward("reward REWARD…", "grants and shows rewards, for example: reward Currency;Coin;50",
                           GrantAndShowRewards);
}  // namespace
