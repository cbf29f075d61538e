#pragma once
#include "save/player/Tutorial.h"
#include "ui/tutorial/Guide.h"

// Runs the five tutorials of the menu, one after the other. An interrupted tutorial restarts from its first step the
// next time the menu opens.
class TutorialManager : public Component {
public:
    Guide* guide = nullptr;
    FIELDS(guide)

    // Whether a tutorial is due.
    static bool HasTutorial();
    // Runs all tutorials that are due. Call this only if no panel is open above the current tab.
    void CheckTutorial() { Run(RunDueTutorials(), Segment::Real); }

protected:
    void OnWake() override;

private:
    // Seconds for which the player sees the result of their last action.
    static constexpr float ActionResultDuration = 1;

    struct Tutorial {
        ::Lesson Lesson;  // the name of the tutorial in the saved game
        const char* AnalyticsName;
        bool (*IsRightMoment)();
        Routine (TutorialManager::*Script)();
    };
    static const Tutorial Tutorials[];  // in the order in which players see them
    static bool IsDue(const Tutorial& tutorial);

    Routine RunDueTutorials();
    void OnStarBought(int heroId);

    // The scripts of the tutorials, see TutorialScripts.cpp.
    Routine RunChestTutorial();
    Routine ShowHowToOpenChest();
    Routine RunEquipmentTutorial();
    Routine RunBattleTutorial();
    Routine RunHeroTutorial();
    Routine ShowHowToUpgradeHero();
    Routine RunArenaTutorial();

    // Starts the next step, and points at a button until the player has pressed it.
    Routine ShowStep(Hint hint);
    // Starts the next step, and explains something that is no button. The explanation remains visible.
    Routine ShowExplanation(Hint hint);
    // Starts the next step and completes it at once, because the player does not have to do anything.
    void PassStep();
    void ReportCompletedStep() const;

    const Tutorial* runningTutorial = nullptr;
};
