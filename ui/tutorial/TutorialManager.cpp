// The five tutorials of the menu. Each Run...Tutorial() is the script of one tutorial, and each of its steps waits
// until the player has pressed the explained button. `Lesson` identifies a tutorial. In the saved game, `CurTut` is the
// lesson that is running.
#include "ui/tutorial/TutorialManager.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/menu/HintTargets.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/tutorial/HandTutorial.h"
#include "ui/tutorial/TutorialSupplies.h"

COMPONENT(TutorialManager);

namespace {
constexpr float ActionResultDuration = 1;  // seconds for which the player sees the result of their last action

bool HasUnequippedPiece() {
    return std::ranges::any_of(Save::Equipment.Dictionary, [](auto& piece) { return !piece.second.Equiped; });
}

// Reports the completed step to analytics.
void ReportStep() {
    static const std::map<Lesson, std::string> analyticsNames = {{Lesson::Chest, "Open Chest"},
                                                                 {Lesson::Equipment, "Equipment"},
                                                                 {Lesson::Battle, "Battle"},
                                                                 {Lesson::Hero, "Hero"},
                                                                 {Lesson::Arena, "Pvp"}};
    const Lesson currentLesson = Lesson(Save::Tutorial.CurTut);
    FirebaseManager::OnTutorial(analyticsNames.at(currentLesson), Save::Tutorial.CurStep);
}

// Completes a step that requires no player action.
void CompleteStep() {
    Save::Tutorial.IncreaseStep();
    ReportStep();
}

void ReportStepAndFinishLesson(Lesson lesson) {
    ReportStep();
    Save::Tutorial.FinishLesson(lesson);
}

// Whether the player has completed the first two zones, but no level of the third.
bool IsAtStartOfThirdZone() {
    return Save::User.HasCompletedZone(0) && Save::User.HasCompletedZone(1) && Save::Zone.Zone == 2 &&
           Save::Zone.Level == 0;
}

// Whether a tutorial is due. All earlier tutorials must be complete, and the player must have made enough progress.
bool IsDue(Lesson lesson) {
    const bool areTutorialsEnabled = Save::RemoteConfig.GetNumber("ab_tutorial") == 1;
    if (!areTutorialsEnabled || Save::Tutorial.IsLessonComplete(lesson)) return false;
    for (int earlierLesson = int(Lesson::Chest); earlierLesson < int(lesson); earlierLesson++)
        if (!Save::Tutorial.IsLessonComplete(Lesson(earlierLesson))) return false;
    if (lesson == Lesson::Arena && Save::General.IsPlayedPvp) return false;
    const bool requiresThirdZone = lesson >= Lesson::Hero;
    return !requiresThirdZone || IsAtStartOfThirdZone();
}

template <TabViewStatus tab>
Object* FindTabButton() {
    return HintTargets::FindTab(tab);
}
}  // namespace

bool TutorialManager::HasTutorial() { return std::ranges::any_of(GetEnumValues<Lesson>(), IsDue); }

// Forgets the tutorial that was interrupted when the player left the menu.
void TutorialManager::OnWake() {
    Save::Tutorial.CurTut = Save::Tutorial.CurStep = 0;
    Listen(On::UpSkin, &TutorialManager::OnStarBought);
}

Routine TutorialManager::RunDueTutorials() {
    if (IsDue(Lesson::Chest)) co_await RunChestTutorial();
    if (IsDue(Lesson::Equipment)) co_await RunEquipmentTutorial();
    if (IsDue(Lesson::Battle)) co_await RunBattleTutorial();
    if (IsDue(Lesson::Hero)) co_await RunHeroTutorial();
    if (IsDue(Lesson::Arena)) co_await RunArenaTutorial();
    guide->HideAndUnlockInput();
}

Routine TutorialManager::RunChestTutorial() {
    Save::Tutorial.StartLesson(Lesson::Chest);
    TutorialSupplies::GrantRoyalChestKey();
    co_await ShowStep({.Term = "Tutorial/Let's get some equipment!", .FindTarget = FindTabButton<TabViewStatus::Shop>});
    GetPanel<UIShop>().SetStatus(ShopStatus::Chest);
    co_await ShowStep({.Term = "Tutorial/Try your luck!",
                       .FindTarget = HintTargets::FindRoyalChestKeyButton,
                       .FindLitObject = [] { return HintTargets::FindChestCard(ChestType::Royal); }});
    // The purchase of the chest has finished the lesson. The last hint is optional, so the screen is unlocked.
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

Routine TutorialManager::ExplainEquipmentSlots() {
    constexpr float minReadingTime = 1.5f;  // seconds before the player can close the explanation
    const Hint hint{.Term = "Tutorial/You can equip items here!", .FindTarget = HintTargets::FindEquipmentSlots};
    Save::Tutorial.IncreaseStep();
    co_await Seconds(ActionResultDuration);
    guide->HighlightAndExplain(hint);
    co_await Seconds(minReadingTime);
    ReportStepAndFinishLesson(Lesson::Equipment);  // before the tap, because the player may leave the game instead
    co_await guide->ShowExplanationUntilTap(hint);
    On::Tap2ContinueTutorial.Post();
}

Routine TutorialManager::RunBattleTutorial() {
    const Hint battleTabHint{.Term = "Tutorial/Let's try the power of the new item!",
                             .FindTarget = FindTabButton<TabViewStatus::Battle>};
    Save::Tutorial.StartLesson(Lesson::Battle);
    const bool isBattleTabOpen = GetPanel<UIMainMenu>().IsActive();
    if (isBattleTabOpen) CompleteStep();
    else co_await ShowStep(battleTabHint);
    PointAtPlayButton();
    Save::Tutorial.FinishLesson(Lesson::Battle);
}

// Points at the Play button, but does not require the player to press it.
void TutorialManager::PointAtPlayButton() {
    HandTutorial::PointAt(*HintTargets::FindPlayButton());
    CompleteStep();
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

void TutorialManager::OnStarBought(int heroId) {
    const bool isPartOfTutorial =
        Save::Tutorial.CurTut == int(Lesson::Hero) && !Save::Tutorial.IsLessonComplete(Lesson::Hero);
    if (isPartOfTutorial) TutorialSupplies::RefundStar(heroId);
}

Routine TutorialManager::ShowHowToUpgradeHero() {
    co_await ShowStep({.Term = "Tutorial/Let's learn how to upgrade power for your character!",
                       .FindTarget = FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep({.Term = "Tutorial/Click here for character details.", .FindTarget = HintTargets::FindHeroesTab});
    const bool isNextUpgradeStar = Save::Skin.FindHero(Save::Hero.Skin)->NeedsStarForNextLevel();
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

Routine TutorialManager::ShowStep(Hint hint) {
    HandTutorial::Remove();
    Save::Tutorial.IncreaseStep();
    co_await guide->PointAtButtonUntilPressed(hint);
    ReportStep();
}
