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
    Routine RunDueTutorials();
    Routine RunTutorial(Lesson lesson);
    Routine RunChestTutorial();
    Routine ShowHowToOpenChest();
    Routine RunEquipmentTutorial();
    Routine ExplainEquipmentSlots();
    Routine RunBattleTutorial();
    Routine RunHeroTutorial();
    void OnStarBought(int heroId);
    Routine ShowHowToUpgradeHero();
    Routine RunArenaTutorial();

    // Starts the next step. The guide points at an object until the player presses it.
    Routine ShowStep(Hint hint);
    // Completes a step without waiting for the player.
    static void SkipStep();
    // Reports the completed step to analytics.
    static void ReportStep();
};
