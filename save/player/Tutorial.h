#pragma once
#include "save/Record.h"

// The lessons of the tutorial, in this order.
ENUM(Lesson, Chest = 1, Equipment, Battle, Hero, Arena)

// The player's progress in the tutorial.
class TutorialSave : public BaseDataSave {
public:
    int CurTut = 0;   // a Lesson; 0 before the first one
    int CurStep = 0;  // starts at 1; 0 before the first step
    std::vector<int> Complete;
    std::vector<int> Supplied;  // lessons for which the player has received the required items
    FIELDS(CurTut, CurStep, Complete, Supplied)

    bool IsComplete(Lesson lesson) const;
    // Whether the tutorial currently shows this step.
    bool IsAtStep(Lesson lesson, int step) const;
    // Starts a lesson before its first step.
    void Start(Lesson lesson);
    void IncreaseStep();
    // Records that the player receives the items that a lesson requires. Returns false if they were already granted.
    bool MarkAsSupplied(Lesson lesson);
    // Marks a lesson as finished, saves this and posts CompleteTutorial. Does nothing if the lesson was already
    // finished.
    void FinishLesson(Lesson lesson);
    // Skips lessons whose topic the player already knows from playing.
    void Fix() override;
};

namespace Save {
extern TutorialSave Tutorial;
}
