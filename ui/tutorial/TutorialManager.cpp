#include "ui/tutorial/TutorialManager.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/menu/HintTargets.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/tutorial/HandTutorial.h"
#include "ui/tutorial/TutorialSupplies.h"

COMPONENT(TutorialManager)

namespace {
constexpr float resultDuration = 1;  // seconds for which the player sees the result of an upgrade

bool HasUnequippedPiece() {
    return std::ranges::any_of(Save::Equipment.Dictionary, [](auto& piece) { return !piece.second.Equiped; });
}

// Reports the completed step to analytics.
void ReportStep() {
    static const std::map<Lesson, std::string> names = {{Lesson::Chest, "Open Chest"},
                                                        {Lesson::Equipment, "Equipment"},
                                                        {Lesson::Battle, "Battle"},
                                                        {Lesson::Hero, "Hero"},
                                                        {Lesson::Arena, "Pvp"}};
    FirebaseManager::OnTutorial(names.at(Lesson(Save::Tutorial.CurTut)), Save::Tutorial.CurStep);
}

// Completes a step that requires no player action.
void CompleteStep() {
    Save::Tutorial.IncreaseStep();
    ReportStep();
}

// Whether the player has completed the first two zones, but no level of the third.
bool IsAtStartOfThirdZone() {
    return Save::User.HasCompletedZone(0) && Save::User.HasCompletedZone(1) && Save::Zone.Zone == 2 &&
           Save::Zone.Level == 0;
}

// Whether a tutorial is due. All earlier tutorials must be complete, and the player must have made enough progress.
bool IsDue(Lesson lesson) {
    if (Save::RemoteConfig.GetNumber("ab_tutorial") != 1 || Save::Tutorial.IsLessonComplete(lesson)) return false;
    for (int earlier = int(Lesson::Chest); earlier < int(lesson); earlier++)
        if (!Save::Tutorial.IsLessonComplete(Lesson(earlier))) return false;
    if (lesson == Lesson::Arena && Save::General.IsPlayedPvp) return false;
    return lesson < Lesson::Hero || IsAtStartOfThirdZone();
}

template <TabViewStatus tab>
Object* FindTabButton() {
    return HintTargets::FindTab(tab);
}
}  // namespace

bool TutorialManager::HasTutorial() { return std::ranges::any_of(GetEnumValues<Lesson>(), IsDue); }

// Forgets the tutorial that was interrupted when the player left the menu.
void TutorialManager::OnWake() { Save::Tutorial.CurTut = Save::Tutorial.CurStep = 0; }

Routine TutorialManager::RunDueTutorials() {
    if (IsDue(Lesson::Chest)) co_await RunChestTutorial();
    if (IsDue(Lesson::Equipment)) co_await RunEquipmentTutorial();
    if (IsDue(Lesson::Battle)) co_await RunBattleTutorial();
    if (IsDue(Lesson::Hero)) co_await RunHeroTutorial();
    if (IsDue(Lesson::Arena)) co_await RunArenaTutorial();
    guide->HideAndUnlockScreen();
}

Routine TutorialManager::RunChestTutorial() {
    Save::Tutorial.StartLesson(Lesson::Chest);
    TutorialSupplies::GrantRoyalChestKey();
    co_await ShowStep({"Tutorial/Let's get some equipment!", FindTabButton<TabViewStatus::Shop>});
    GetPanel<UIShop>().SetStatus(ShopStatus::Chest);
    co_await ShowStep({"Tutorial/Try your luck!", HintTargets::FindRoyalChestKeyButton,
                       [] { return HintTargets::FindChestCard(ChestType::Royal); }});

    // The tutorial is complete when the player has bought the chest. A hand still shows how to open the chest and how
    // to close its panel.
    guide->HideAndUnlockScreen();
    UIChest& chest = GetPanel<UIChest>();
    HandTutorial::PointAt(*chest.objOpen);
    co_await Until([&chest] { return chest.IsDone(); });
    HandTutorial::PointAt(*chest.objContinue->Find("label"));
    co_await Until([&chest] { return !chest.IsActive(); });
}

Routine TutorialManager::RunEquipmentTutorial() {
    constexpr float readingTime = 1.5f;
    if (!HasUnequippedPiece()) co_return Save::Tutorial.FinishLesson(Lesson::Equipment);
    Save::Tutorial.StartLesson(Lesson::Equipment);
    co_await ShowStep({"Tutorial/Good luck, check out your new item!", FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep({"Tutorial/This is the equipment you just earned.", HintTargets::FindBestUnequippedItem});
    co_await ShowStep({"Tutorial/Equip items to increase power!", HintTargets::FindEquipButton});

    Save::Tutorial.IncreaseStep();
    co_await Seconds(resultDuration);
    const Hint equipmentHint{"Tutorial/You can equip items here!", HintTargets::FindEquipmentSlots};
    guide->ShowExplanation(equipmentHint);
    co_await Seconds(readingTime);
    ReportStep();
    Save::Tutorial.FinishLesson(Lesson::Equipment);
    co_await guide->ShowExplanationUntilTap(equipmentHint);
    On::Tap2ContinueTutorial.Post();
}

Routine TutorialManager::RunBattleTutorial() {
    Save::Tutorial.StartLesson(Lesson::Battle);
    if (GetPanel<UIMainMenu>().IsActive()) CompleteStep();
    else co_await ShowStep({"Tutorial/Let's try the power of the new item!", FindTabButton<TabViewStatus::Battle>});

    HandTutorial::PointAt(*HintTargets::FindPlayButton());
    CompleteStep();
    Save::Tutorial.FinishLesson(Lesson::Battle);
}

Routine TutorialManager::RunHeroTutorial() {
    Save::Tutorial.StartLesson(Lesson::Hero);
    TutorialSupplies::GrantNextHeroStarCost();
    if (!TutorialSupplies::CanAffordHeroUpgrade())
        co_return Save::Tutorial.FinishLesson(Lesson::Hero);  // the player has spent the currency on something else
    co_await ShowStep(
        {"Tutorial/Let's learn how to upgrade power for your character!", FindTabButton<TabViewStatus::Hero>});
    co_await ShowStep({"Tutorial/Click here for character details.", HintTargets::FindHeroesTab});
    co_await ShowStep({"Tutorial/Upgrade your character's power!", HintTargets::FindHeroUpgradeButton});
    Save::Tutorial.FinishLesson(Lesson::Hero);
    co_await Seconds(resultDuration);
}

Routine TutorialManager::RunArenaTutorial() {
    Save::Tutorial.StartLesson(Lesson::Arena);
    co_await ShowStep({"Tutorial/The arena is open!", FindTabButton<TabViewStatus::Arena>});
    co_await ShowStep({"Tutorial/Let's join other players!", HintTargets::FindDuelButton});
    Save::Tutorial.FinishLesson(Lesson::Arena);
}

Routine TutorialManager::ShowStep(Hint hint) {
    HandTutorial::Remove();
    Save::Tutorial.IncreaseStep();
    co_await guide->PointAtButtonUntilPressed(hint);
    ReportStep();
}
