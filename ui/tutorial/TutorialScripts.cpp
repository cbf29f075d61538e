// The five tutorials of the menu. Each Run...Tutorial() is the script of one tutorial, and consists of steps.
// ShowStep() waits until the player has pressed the explained button. SkipStep() completes a step without the player.
// FinishLesson() ends the tutorial, so that the game never shows it again. Only the chest tutorial does not call it,
// because the purchase of the chest does.
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "ui/menu/HintTargets.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/tutorial/HandTutorial.h"
#include "ui/tutorial/TutorialManager.h"
#include "ui/tutorial/TutorialSupplies.h"

namespace {
constexpr float ActionResultDuration = 1;  // seconds for which the player sees the result of their last action

bool HasUnequippedPiece() {
    return std::ranges::any_of(Save::Equipment.Pieces(), [](auto& piece) { return !piece.second.Equiped; });
}

template <TabViewStatus tab>
Object* FindTabButton() {
    return HintTargets::FindTab(tab);
}
}  // namespace

Routine TutorialManager::RunChestTutorial() {
    Save::Tutorial.StartLesson(Lesson::Chest);
    TutorialSupplies::GrantRoyalChestKey();
    co_await ShowStep({.Term = "Tutorial/Let's get some equipment!", .FindTarget = FindTabButton<TabViewStatus::Shop>});
    GetPanel<UIShop>().SetStatus(ShopStatus::Chest);
    co_await ShowStep({.Term = "Tutorial/Try your luck!",
                       .FindTarget = HintTargets::FindRoyalChestKeyButton,
                       .FindLitObject = [] { return HintTargets::FindChestCard(ChestType::Royal); }});
    // The player has bought the chest, so the lesson is complete. The last hints are optional, and do not lock the
    // screen.
    guide->HideAndUnlockInput();
    co_await ShowHowToOpenChest();
}

// Points at the button that opens the chest, and then at the button that closes its panel. Does not lock the screen.
Routine TutorialManager::ShowHowToOpenChest() {
    UIChest& chest = GetPanel<UIChest>();
    HandTutorial::PointAt(*chest.objOpen);
    co_await Until([&chest] { return chest.IsDone(); });
    HandTutorial::PointAt(*chest.objContinue->Find("label"));
    co_await Until([&chest] { return !chest.IsActive(); });
}

Routine TutorialManager::RunEquipmentTutorial() {
    if (!HasUnequippedPiece()) {
        Save::Tutorial.FinishLesson(Lesson::Equipment);
        co_return;
    }
    Save::Tutorial.StartLesson(Lesson::Equipment);
    co_await ShowStep(
        {.Term = "Tutorial/Good luck, check out your new item!", .FindTarget = FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep(
        {.Term = "Tutorial/This is the equipment you just earned.", .FindTarget = HintTargets::FindBestUnequippedItem});
    co_await ShowStep({.Term = "Tutorial/Equip items to increase power!", .FindTarget = HintTargets::FindEquipButton});
    co_await ExplainEquipmentSlots();
}

// The last step. It explains something that is no button, so the player can tap anywhere. ShowStep() would wait until
// the player has pressed the explained object.
Routine TutorialManager::ExplainEquipmentSlots() {
    constexpr float minReadingTime = 1.5f;  // seconds before the player can close the explanation
    const Hint hint{.Term = "Tutorial/You can equip items here!", .FindTarget = HintTargets::FindEquipmentSlots};
    Save::Tutorial.IncreaseStep();
    co_await Seconds(ActionResultDuration);
    guide->HighlightAndExplain(hint);
    co_await Seconds(minReadingTime);
    ReportStep();
    Save::Tutorial.FinishLesson(Lesson::Equipment);  // before the tap, because the player may leave the game instead
    co_await guide->ShowExplanationUntilTap(hint);
    On::Tap2ContinueTutorial.Post();
}

Routine TutorialManager::RunBattleTutorial() {
    const Hint battleTabHint{.Term = "Tutorial/Let's try the power of the new item!",
                             .FindTarget = FindTabButton<TabViewStatus::Battle>};
    Save::Tutorial.StartLesson(Lesson::Battle);
    const bool isBattleTabOpen = GetPanel<UIMainMenu>().IsActive();
    if (isBattleTabOpen) SkipStep();
    else co_await ShowStep(battleTabHint);
    HandTutorial::PointAt(*HintTargets::FindPlayButton());
    SkipStep();  // the player does not have to press the button
    Save::Tutorial.FinishLesson(Lesson::Battle);
}

Routine TutorialManager::RunHeroTutorial() {
    Save::Tutorial.StartLesson(Lesson::Hero);
    TutorialSupplies::GrantMaterialsForHeroStar();
    // The player may have spent the currency on something else.
    const bool canUpgradeHero = TutorialSupplies::CanAffordHeroUpgrade();
    if (canUpgradeHero) co_await ShowHowToUpgradeHero();
    Save::Tutorial.FinishLesson(Lesson::Hero);
    if (canUpgradeHero) co_await Seconds(ActionResultDuration);
}

Routine TutorialManager::ShowHowToUpgradeHero() {
    co_await ShowStep({.Term = "Tutorial/Let's learn how to upgrade power for your character!",
                       .FindTarget = FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep({.Term = "Tutorial/Click here for character details.", .FindTarget = HintTargets::FindHeroesTab});
    const bool isNextUpgradeStar = Save::Skin.FindHero(Save::Hero.SelectedHero())->NeedsStarForNextLevel();
    co_await ShowStep(
        {.Term = isNextUpgradeStar ? "Tutorial/Star as a present" : "Tutorial/Upgrade your character's power!",
         .FindTarget = HintTargets::FindHeroUpgradeButton});
}

Routine TutorialManager::RunArenaTutorial() {
    Save::Tutorial.StartLesson(Lesson::Arena);
    co_await ShowStep({.Term = "Tutorial/The arena is open!", .FindTarget = FindTabButton<TabViewStatus::Arena>});
    co_await ShowStep({.Term = "Tutorial/Let's join other players!", .FindTarget = HintTargets::FindDuelButton});
    Save::Tutorial.FinishLesson(Lesson::Arena);
}
