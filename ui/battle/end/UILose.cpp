// The panel after a defeat. It shows the rewards of the run, and advice on how to become stronger.
#include "ui/battle/end/UILose.h"

#include "battle/campaign/RunRewards.h"
#include "battle/fight/ResultFanfare.h"
#include "battle/fighters/Player.h"
#include "content/battle/Zone.h"
#include "framework/Events.h"
#include "ui/battle/MainGameScene.h"
#include "ui/battle/end/Advice.h"

void UILose::OnWake() { Listen(On::LoseGame, &UILose::OnLoseGame); }

void UILose::OnLoseGame(const RunResult& result) {
    const int zone = result.Run.Zone;
    const size_t levelCount = Base::Zone[zone].Level.size();
    txtZone->SetText(MainGameScene::GetZoneName(zone));
    txtLevel->SetText(std::to_string(result.Run.Level) + "/" + std::to_string(levelCount));
    ShowAdvice(result);
    Show();
    RunWhileOpen(RevealRewards(result.Rewards));
}

Routine UILose::RevealRewards(std::vector<LootData> rewards) {
    co_await HideUntilHeroHasFallen();
    PlayDefeatFanfare();
    const bool hasRewards = !rewards.empty();
    tap2ContinueBtn->SetActive(!hasRewards);
    co_await lootContent->ShowRewards(rewards);
    tap2ContinueBtn->SetActive(true);
}

// Hides the panel during the hero's death animation.
Routine UILose::HideUntilHeroHasFallen() {
    content->SetActive(false);
    tap2ContinueBtn->SetActive(false);
    ScopedHold backButtonHold = AndroidBackButton->Disable();
    co_await GetPlayer()->GetDeathRoutine();
    backButtonHold.Release();
    content->SetActive(true);
}

void UILose::ShowAdvice(const RunResult& result) {
    const Advice chosenAdvice = Advice::Choose(result);
    // If there are rewards, the player will first look at them and go to the menu.
    const bool isUseful = result.Rewards.empty() || !chosenAdvice.IsForNextBattle;
    imgAdvice->SetPicture(chosenAdvice.Picture);
    txtAdvice->SetTerm(chosenAdvice.Text);
    advice->SetActive(isUseful);
    adviceScreen = chosenAdvice.Screen;
    btnAdvice->SetActive(adviceScreen != MenuScreen::None);
}

void UILose::FollowAdvice() {
    SetScreenAfterBattle(adviceScreen);
    Hide();
}

// Closes the panel and returns to the menu.
void UILose::Hide() {
    if (!IsActive()) return;
    constexpr float loadingScreenDuration = 1;  // seconds
    UIBackableView::Hide();
    MainGameScene::GetCurrent()->GoToMenu(loadingScreenDuration);
}

COMPONENT(UILose, UIBackableView);
