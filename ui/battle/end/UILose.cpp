// The panel after a defeat. It shows the rewards of the run, and advice on how to become stronger.
#include "ui/battle/end/UILose.h"

#include "battle/campaign/RunRewards.h"
#include "battle/fight/ResultFanfare.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "content/battle/Zone.h"
#include "framework/Events.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "ui/battle/MainGameScene.h"

namespace {
// A hint about how to make the hero stronger.
struct Advice {
    std::string Picture, Text;
    bool IsForNextBattle = false;          // whether the player can follow the advice only during a battle
    MenuScreen Screen = MenuScreen::None;  // where the player can follow the advice; None = there is no button
};

Advice GetSteeringAdvice() {
    return {.Picture = "Item/Exp10",
            .Text = "Keep moving and gather crystals: they make you stronger!",
            .IsForNextBattle = true};
}

bool CanUpgradeSelectedHero() {
    const int selectedHeroId = Save::Hero.Skin;
    const SkinSave& selectedHero = *Save::Skin.FindHero(selectedHeroId);
    return selectedHero.CanUpgradeLevel() || selectedHero.CanUpgradeStar();
}

// Returns advice for a battle with a lent hero. The player's upgrades do not change the strength of this hero.
Advice ChooseAdviceForTrialHero(Difficulty difficulty) {
    const bool canChooseEasierBattle = difficulty > Difficulty::Easy;
    if (canChooseEasierBattle) return {.Picture = "Rookie/Sprout", .Text = "Too tough? Try Easy first!"};
    return GetSteeringAdvice();
}

Advice ChooseAdvice() {
    if (CanUpgradeSelectedHero())
        return {.Picture = "Icon/Coin",
                .Text = "Your coins can make your hero stronger!",
                .Screen = MenuScreen::HeroUpgrade};
    if (Save::Artifact.CanRollArtifact())
        return {.Picture = "Icon/Rune",
                .Text = "Your crystal balls can win you an artifact!",
                .Screen = MenuScreen::Artifacts};
    if (SpecialAbilityZB::AreSpecialItemsEnabled())
        return {.Picture = "Special/Nuclear",
                .Text = "Use an item before it is too late! Without any, an ad brings one.",
                .IsForNextBattle = true};
    return GetSteeringAdvice();
}
}  // namespace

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
    const Advice chosenAdvice = result.UsedTrialHero ? ChooseAdviceForTrialHero(result.Run.Difficulty) : ChooseAdvice();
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

void UILose::Hide() {
    if (!IsActive()) return;
    constexpr float loadingScreenDuration = 1;  // seconds
    UIBackableView::Hide();
    MainGameScene::GetCurrent()->GoToMenu(loadingScreenDuration);
}

COMPONENT(UILose, UIBackableView);
