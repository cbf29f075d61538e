#pragma once
#include "save/Record.h"

// The lessons of the tutorial, in the order in which they are shown.
ENUM(Lesson, Chest = 1, Equipment, Battle, Hero, Arena)

// The player's progress in the tutorial.
class TutorialSave : public BaseDataSave {
public:
    int CurTut = 0;   // the current Lesson; 0 before the first one
    int CurStep = 0;  // number of the current step, from 1; 0 before the first step
    std::vector<int> Complete;
    std::vector<int> Supplied;  // lessons whose required items the player has received
    FIELDS(CurTut, CurStep, Complete, Supplied)

    bool IsLessonComplete(Lesson lesson) const;
    // Whether the tutorial currently shows this step.
    bool IsAtStep(Lesson lesson, int step) const;
    // Makes a lesson the current one. IncreaseStep() then starts its first step.
    void StartLesson(Lesson lesson);
    void IncreaseStep();
    // Records that the player has received the required items of a lesson. Returns false if this was already recorded.
    bool TryMarkLessonItemsGranted(Lesson lesson);
    // Marks a lesson as finished and posts CompleteTutorial. Does nothing if the lesson was already finished.
    void FinishLesson(Lesson lesson);
    void SkipLessonsAboutUsedFeatures();
    void BringUpToDate() override { SkipLessonsAboutUsedFeatures(); }
};

namespace Save {
extern TutorialSave Tutorial;
}
