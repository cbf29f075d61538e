// Runs the tutorials of the menu, one after the other. The table `Tutorials` lists them, and TutorialScripts.cpp
// contains what happens in each of them. A tutorial consists of steps, which are counted in the saved game. There, a
// tutorial is called a lesson.
#include "ui/tutorial/TutorialManager.h"

#include "framework/Events.h"
#include "save/RemoteConfig.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/tutorial/HandTutorial.h"
#include "ui/tutorial/TutorialSupplies.h"

COMPONENT(TutorialManager);

namespace {
bool IsAnyMoment() { return true; }

// Whether the player has completed the first two zones, but no level of the third. Players who have already gone
// further know the game well enough.
bool IsAtStartOfThirdZone() {
    constexpr int firstZone = 0, secondZone = 1, thirdZone = 2;
    const bool hasCompletedBoth = Save::User.HasCompletedZone(firstZone) && Save::User.HasCompletedZone(secondZone);
    return hasCompletedBoth && Save::Zone.Zone == thirdZone && Save::Zone.Level == 0;
}

bool IsAtStartOfThirdZoneWithoutArenaBattle() { return IsAtStartOfThirdZone() && !Save::General.IsPlayedPvp; }
}  // namespace

const TutorialManager::Tutorial TutorialManager::Tutorials[] = {
    {Lesson::Chest, "Open Chest", IsAnyMoment, &TutorialManager::RunChestTutorial},
    {Lesson::Equipment, "Equipment", IsAnyMoment, &TutorialManager::RunEquipmentTutorial},
    {Lesson::Battle, "Battle", IsAnyMoment, &TutorialManager::RunBattleTutorial},
    {Lesson::Hero, "Hero", IsAtStartOfThirdZone, &TutorialManager::RunHeroTutorial},
    {Lesson::Arena, "Pvp", IsAtStartOfThirdZoneWithoutArenaBattle, &TutorialManager::RunArenaTutorial},
};

// Only the first tutorial that the player has not completed can be due.
bool TutorialManager::IsDue(const Tutorial& tutorial) {
    const bool areTutorialsEnabled = Save::RemoteConfig.GetNumber("ab_tutorial") == 1;
    const Tutorial* firstIncomplete = std::ranges::find_if(
        Tutorials, [](const Tutorial& other) { return !Save::Tutorial.IsLessonComplete(other.Lesson); });
    return areTutorialsEnabled && &tutorial == firstIncomplete && tutorial.IsRightMoment();
}

bool TutorialManager::HasTutorial() { return std::ranges::any_of(Tutorials, IsDue); }

Routine TutorialManager::RunDueTutorials() {
    for (const Tutorial& tutorial : Tutorials) {
        if (!IsDue(tutorial)) continue;
        runningTutorial = &tutorial;
        Save::Tutorial.StartLesson(tutorial.Lesson);
        co_await (this->*tutorial.Script)();
    }
    runningTutorial = nullptr;
    guide->HideAndUnlockInput();
}

// Forgets the tutorial that was interrupted when the player left the menu. It starts again from its first step.
void TutorialManager::OnWake() {
    constexpr int noLesson = 0;
    Save::Tutorial.CurTut = noLesson;
    Save::Tutorial.CurStep = 0;
    Listen(On::UpSkin, &TutorialManager::OnStarBought);
}

// The star that the player buys in the tutorial is a present.
void TutorialManager::OnStarBought(int heroId) {
    const bool isInHeroTutorial = runningTutorial && runningTutorial->Lesson == Lesson::Hero;
    if (isInHeroTutorial && !Save::Tutorial.IsLessonComplete(Lesson::Hero)) TutorialSupplies::RefundStar(heroId);
}

Routine TutorialManager::ShowStep(Hint hint) {
    HandTutorial::Remove();
    Save::Tutorial.IncreaseStep();
    co_await guide->PointAtButtonUntilPressed(hint);
    ReportCompletedStep();
}

Routine TutorialManager::ShowExplanation(Hint hint) {
    constexpr float readingTime = 1.5f;  // seconds
    Save::Tutorial.IncreaseStep();
    co_await Seconds(ActionResultDuration);
    guide->HighlightAndExplain(hint);
    co_await Seconds(readingTime);
    ReportCompletedStep();
}

void TutorialManager::PassStep() {
    Save::Tutorial.IncreaseStep();
    ReportCompletedStep();
}

void TutorialManager::ReportCompletedStep() const {
    FirebaseManager::OnTutorial(runningTutorial->AnalyticsName, Save::Tutorial.CurStep);
}
