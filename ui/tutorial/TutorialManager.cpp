// Decides which tutorials of the menu are due, and runs them one after the other, in the order of the enum `Lesson`.
// TutorialScripts.cpp contains the tutorials. Each of them starts with Save::Tutorial.StartLesson(), which stores the
// running lesson in `CurTut` and its step in `CurStep`.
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
// Whether the player has completed the first two zones, but no level of the third.
bool IsAtStartOfThirdZone() {
    constexpr int firstZone = 0, secondZone = 1, thirdZone = 2;
    const bool hasCompletedBoth = Save::User.HasCompletedZone(firstZone) && Save::User.HasCompletedZone(secondZone);
    return hasCompletedBoth && Save::Zone.Zone == thirdZone && Save::Zone.Level == 0;
}

bool AreEarlierLessonsComplete(Lesson lesson) {
    for (Lesson earlierLesson : GetEnumValues<Lesson>()) {
        if (earlierLesson == lesson) break;
        if (!Save::Tutorial.IsLessonComplete(earlierLesson)) return false;
    }
    return true;
}

// Whether this is the moment for the lesson. The last two belong to the start of the third zone. Players who have
// already gone further know the game well enough.
bool IsRightMoment(Lesson lesson) {
    switch (lesson) {
        case Lesson::Chest:
        case Lesson::Equipment:
        case Lesson::Battle:
            return true;
        case Lesson::Hero:
            return IsAtStartOfThirdZone();
        case Lesson::Arena:
            return IsAtStartOfThirdZone() && !Save::General.IsPlayedPvp;  // players who know the arena need no lesson
    }
    return false;
}

bool IsDue(Lesson lesson) {
    const bool areTutorialsEnabled = Save::RemoteConfig.GetNumber("ab_tutorial") == 1;
    return areTutorialsEnabled && !Save::Tutorial.IsLessonComplete(lesson) && AreEarlierLessonsComplete(lesson) &&
           IsRightMoment(lesson);
}

constexpr int NoLesson = 0;  // value of `CurTut` while no tutorial runs

// Returns the lesson that is running, or nullopt if there is none.
std::optional<Lesson> FindCurrentLesson() {
    const int lesson = Save::Tutorial.CurTut;
    return lesson == NoLesson ? std::nullopt : std::optional(Lesson(lesson));
}
}  // namespace

bool TutorialManager::HasTutorial() { return std::ranges::any_of(GetEnumValues<Lesson>(), IsDue); }

// Forgets the tutorial that was interrupted when the player left the menu.
void TutorialManager::OnWake() {
    Save::Tutorial.CurTut = NoLesson;
    Save::Tutorial.CurStep = 0;
    Listen(On::UpSkin, &TutorialManager::OnStarBought);
}

Routine TutorialManager::RunDueTutorials() {
    for (Lesson lesson : GetEnumValues<Lesson>())
        if (IsDue(lesson)) co_await RunTutorial(lesson);
    guide->HideAndUnlockInput();
}

Routine TutorialManager::RunTutorial(Lesson lesson) {
    switch (lesson) {
        case Lesson::Chest:
            return RunChestTutorial();
        case Lesson::Equipment:
            return RunEquipmentTutorial();
        case Lesson::Battle:
            return RunBattleTutorial();
        case Lesson::Hero:
            return RunHeroTutorial();
        case Lesson::Arena:
            return RunArenaTutorial();
    }
}

void TutorialManager::OnStarBought(int heroId) {
    const bool isPartOfTutorial = FindCurrentLesson() == Lesson::Hero && !Save::Tutorial.IsLessonComplete(Lesson::Hero);
    if (isPartOfTutorial) TutorialSupplies::RefundStar(heroId);
}

// Called when a step is complete.
void TutorialManager::ReportStep() {
    static const std::map<Lesson, std::string> analyticsNames = {{Lesson::Chest, "Open Chest"},
                                                                 {Lesson::Equipment, "Equipment"},
                                                                 {Lesson::Battle, "Battle"},
                                                                 {Lesson::Hero, "Hero"},
                                                                 {Lesson::Arena, "Pvp"}};
    FirebaseManager::OnTutorial(analyticsNames.at(FindCurrentLesson().value()), Save::Tutorial.CurStep);
}

void TutorialManager::SkipStep() {
    Save::Tutorial.IncreaseStep();
    ReportStep();
}

Routine TutorialManager::ShowStep(Hint hint) {
    HandTutorial::Remove();
    Save::Tutorial.IncreaseStep();
    co_await guide->PointAtButtonUntilPressed(hint);
    ReportStep();
}
