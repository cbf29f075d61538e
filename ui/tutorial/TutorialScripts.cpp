// The five tutorials of the menu. Each Run...Tutorial() is the script of one tutorial, and consists of steps:
// - ShowStep() points at a button, and waits until the player has pressed it.
// - ShowExplanation() explains something that is no button.
// - PassStep() is for steps in which the player does not have to do anything.
//
// FinishLesson() makes sure that the game never shows the tutorial again. So each script calls it as soon as the player
// has seen the important part. The chest tutorial does not need the call, because the purchase of the chest finishes
// it.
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
bool HasUnequippedPiece() {
    return std::ranges::any_of(Save::Equipment.Pieces(), [](auto& piece) { return !piece.second.Equiped; });
}

template <TabViewStatus tab>
Object* FindTabButton() {
    return HintTargets::FindTab(tab);
}
}  // namespace

Routine TutorialManager::RunChestTutorial() {
    TutorialSupplies::GrantRoyalChestKey();
    co_await ShowStep({.Term = "Tutorial/Let's get some equipment!", .FindTarget = FindTabButton<TabViewStatus::Shop>});
    GetPanel<UIShop>().SetStatus(ShopStatus::Chest);
    co_await ShowStep({.Term = "Tutorial/Try your luck!",
                       .FindTarget = HintTargets::FindRoyalChestKeyButton,
                       .FindLitObject = [] { return HintTargets::FindChestCard(ChestType::Royal); }});
    // The player has bought the chest, so the tutorial is complete. The last hints are optional, and do not lock the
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
    co_await ShowStep(
        {.Term = "Tutorial/Good luck, check out your new item!", .FindTarget = FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep(
        {.Term = "Tutorial/This is the equipment you just earned.", .FindTarget = HintTargets::FindBestUnequippedItem});
    co_await ShowStep({.Term = "Tutorial/Equip items to increase power!", .FindTarget = HintTargets::FindEquipButton});
    const Hint slotsHint{.Term = "Tutorial/You can equip items here!", .FindTarget = HintTargets::FindEquipmentSlots};
    co_await ShowExplanation(slotsHint);
    Save::Tutorial.FinishLesson(Lesson::Equipment);  // before the tap, because the player may leave the game instead
    co_await guide->ShowExplanationUntilTap(slotsHint);
    On::Tap2ContinueTutorial.Post();
}

Routine TutorialManager::RunBattleTutorial() {
    const Hint battleTabHint{.Term = "Tutorial/Let's try the power of the new item!",
                             .FindTarget = FindTabButton<TabViewStatus::Battle>};
    const bool isBattleTabOpen = GetPanel<UIMainMenu>().IsActive();
    if (isBattleTabOpen) PassStep();
    else co_await ShowStep(battleTabHint);
    // The hand is only a hint. The player does not have to start a battle now.
    HandTutorial::PointAt(*HintTargets::FindPlayButton());
    PassStep();
    Save::Tutorial.FinishLesson(Lesson::Battle);
}

Routine TutorialManager::RunHeroTutorial() {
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
    co_await ShowStep({.Term = "Tutorial/The arena is open!", .FindTarget = FindTabButton<TabViewStatus::Arena>});
    co_await ShowStep({.Term = "Tutorial/Let's join other players!", .FindTarget = HintTargets::FindDuelButton});
    Save::Tutorial.FinishLesson(Lesson::Arena);
}
