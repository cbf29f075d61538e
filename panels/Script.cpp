// Script commands and conditions for panels.
#include "engine/script/Script.h"

#include "engine/base/Time.h"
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
const ScriptCondition toast("toast TEXT", "a toast with this text is visible", [](ScriptWords& words) {
    auto compare = words.ReadComparison();
    auto* toast = World::Find<UIToast>();
    bool isShown = toast && toast->m_ObjContent->IsActive();
    return isShown ? compare(Script::RemoveTags(toast->m_TxtContent->GetShownText())) : ScriptResult{false, "no toast"};
});

void Back(ScriptWords& words) {
    SceneRoot* root = SceneRoot::GetCurrent();
    auto isAccepted = [root] { return ScriptResult{root->AndroidBackButton.AcceptsPress(), ""}; };
    if (!Script::SkipAtOnceOption(words) && root)
        Script::WaitUntil(isAccepted, root->AndroidBackButton.GetInputDelay() + Time::Step);
    Script::PressBackKey();
}
const ScriptCommand back("back [at once]", "presses the back key as soon as the game accepts it", Back);

// Returns the full template name of a pop-up, for example "Prefabs/UI/UIDailyGift-Prefab" for "UIDailyGift". Throws if
// there is no such template.
std::string FindPopUpTemplate(const std::string& name) {
    for (const Template* t : Template::GetAll()) {
        std::string last = t->Name.substr(t->Name.rfind('/') + 1);
        if (t->IsScreen() && last.substr(0, last.find('-')) == name) return t->Name;
    }
    throw ScriptError{"there is no panel " + name};
}

void Open(ScriptWords& words) {
    std::string name = words.ReadText();
    for (Object* o : Script::FindObjects(name)) {
        if (auto* panel = o->GetComponent<UIBackableView>()) return panel->Show();
        if (auto* view = o->GetComponent<UIView>()) return view->Show();
    }
    std::string popUp = FindPopUpTemplate(name);
    if (!World::Find<UISceneLoader>()) throw ScriptError{"this scene has no UISceneLoader for pop-ups"};
    UISceneLoader::S().LoadUI(popUp);
    Script::SimulateGame(2 / 60.);
}
const ScriptCommand open("open PANEL", "opens a panel directly", Open);

void Reward(ScriptWords& words) {
    std::vector<LootData> rewards;
    while (words.HasMoreWords()) {
        std::string text = words.ReadText();
        LootData& reward = rewards.emplace_back();
        if (!FromText(text, reward)) throw ScriptError{text + " is no reward"};
    }
    auto* panel = World::Find<UIReward>();
    if (!panel) throw ScriptError{"this scene has no reward pop-up"};
    panel->ShowReward(rewards, true, "");
}
const ScriptCommand reward("reward REWARD…", "grants and shows rewards, for example: reward Currency;Coin;50", Reward);
}  // namespace
