// Decides which tutorials of the menu are due, and runs them one after the other. TutorialScripts.cpp contains the
// tutorials. `Lesson` identifies a tutorial. In the saved game, `CurTut` is the lesson that is running, and `CurStep`
// its step.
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

void TutorialManager::OnStarBought(int heroId) {
    const bool isPartOfTutorial =
        Save::Tutorial.CurTut == int(Lesson::Hero) && !Save::Tutorial.IsLessonComplete(Lesson::Hero);
    if (isPartOfTutorial) TutorialSupplies::RefundStar(heroId);
}

void TutorialManager::ReportStep() {
    static const std::map<Lesson, std::string> analyticsNames = {{Lesson::Chest, "Open Chest"},
                                                                 {Lesson::Equipment, "Equipment"},
                                                                 {Lesson::Battle, "Battle"},
                                                                 {Lesson::Hero, "Hero"},
                                                                 {Lesson::Arena, "Pvp"}};
    const Lesson currentLesson = Lesson(Save::Tutorial.CurTut);
    FirebaseManager::OnTutorial(analyticsNames.at(currentLesson), Save::Tutorial.CurStep);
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
