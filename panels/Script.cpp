// Test script commands and conditions for toasts, the back key and rewards. OpenPanelScript.cpp opens panels.
#include "engine/script/Script.h"

#include "engine/base/Time.h"
#include "engine/pictures/TaggedText.h"
#include "engine/screen/VisibilityTracker.h"
#include "engine/script/Hands.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/UIReward.h"

namespace {
// Compares the shown text without its markup tags. A toast whose content is hidden counts as no
// toast, so the text left over from an earlier toast cannot match.
const ScriptCondition isToastVisible("toast TEXT", "a toast with this text is visible", [](ScriptWords& words) {
    auto comparison = words.ReadComparison();
    auto* toast = World::Find<UIToast>();
    const bool hasToast = toast && toast->m_ObjContent->IsActive();
    if (!hasToast) return ScriptResult{.IsTrue = false, .Actual = "no toast"};
    return comparison.Check(RemoveTags(toast->m_TxtContent->GetShownText()));
});

// The limit is the key's own input delay plus one step, so it is a little longer than that delay.
void WaitUntilBackKeyIsAccepted(const AndroidBackButton& backButton) {
    auto isAccepted = [&backButton] { return ScriptResult{.IsTrue = backButton.AcceptsPress()}; };
    Script::WaitUntil(isAccepted, backButton.GetInputDelay() + Time::Step);
}

// The option is read first, because it decides whether to wait. Without a SceneRoot there is no
// back key stack to wait for, so the key is pressed right away.
void PressBack(ScriptWords& words) {
    bool shouldWait = !Script::TryReadImmediateOption(words);
    SceneRoot* sceneRoot = SceneRoot::GetCurrent();
    if (shouldWait && sceneRoot) WaitUntilBackKeyIsAccepted(sceneRoot->AndroidBackButton);
    Script::PressBackKey();
}
const ScriptCommand back("back [at once]", "presses the back key as soon as the game accepts it", PressBack);

// Reads all remaining words as rewards. The first text that cannot be parsed throws, so the caller
// gets a complete list or none. Without any words the list is empty.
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

// Reads the whole list and finds the pop-up before it grants anything, so a mistyped reward or a
// scene without the pop-up ends the command with nothing granted.
void GrantAndShowRewards(ScriptWords& words) {
    std::vector<LootData> rewards = ReadRewards(words);
    auto* rewardPopUp = World::Find<UIReward>();
    if (!rewardPopUp) throw ScriptError{"this scene has no reward pop-up"};
    rewardPopUp->GrantAndShow(rewards);
}
const ScriptCommand reward("reward REWARD…", "grants and shows rewards, for example: reward Currency;Coin;50",
                           GrantAndShowRewards);
}  // namespace
