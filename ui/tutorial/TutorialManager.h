#pragma once
#include "save/player/Tutorial.h"
#include "ui/tutorial/Guide.h"

// The five things that the menu teaches a new player, one after the other. A tutorial that was broken off begins again
// at its first step when the menu next greets him.
class TutorialManager : public Component {
public:
    Guide* guide = nullptr;
    FIELDS(guide)

    // Whether there is something to teach.
    static bool HasTutorial();
    // Teaches all that is due. A tab is open, and nothing above it.
    void CheckTutorial() { Run(TeachAllDue(), {}, Segment::Real); }

protected:
    void OnWake() override;

private:
    Routine TeachAllDue();
    Routine TeachChest();
    Routine TeachEquipment();
    Routine TeachBattle();
    Routine TeachHero();
    Routine TeachArena();

    // The next step: the guide points at something until it is pressed.
    Routine ShowStep(Hint hint);
};
