#pragma once
#include "save/Record.h"

// What the guided tutorial teaches, in this order.
ENUM(Lesson, Chest = 1, Equipment, Battle, Hero, Arena)

// How far it has come.
class TutorialSave : public BaseDataSave {
public:
    int CurTut = 0;   // a Lesson; 0 before the first
    int CurStep = 0;  // from 1
    std::vector<int> Complete;
    std::vector<int> Supplied;  // what they cost has been given
    FIELDS(CurTut, CurStep, Complete, Supplied)

    bool IsComplete(Lesson lesson) const;
    // Whether the player is being shown that step just now.
    bool IsAtStep(Lesson lesson, int step) const;
    // Begins a lesson, before its first step.
    void Start(Lesson lesson);
    void IncreaseStep();
    // Notes that what a lesson costs is being given. False: it was given before.
    bool MarkAsSupplied(Lesson lesson);
    // Notes it as finished, keeps that and tells of it, unless it was finished before.
    void FinishLesson(Lesson lesson);
    // Nobody is taught what he has already done.
    void Fix() override;
};

namespace Save {
extern TutorialSave Tutorial;
}
