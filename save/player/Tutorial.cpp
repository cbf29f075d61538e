#include "save/player/Tutorial.h"

#include "framework/Events.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"

TutorialSave Save::Tutorial;

bool TutorialSave::IsLessonComplete(Lesson lesson) const { return Contains(Complete, int(lesson)); }

bool TutorialSave::IsAtStep(Lesson lesson, int step) const {
    return CurTut == int(lesson) && CurStep == step && !IsLessonComplete(Lesson(CurTut));
}

void TutorialSave::StartLesson(Lesson lesson) {
    CurTut = int(lesson);
    CurStep = 0;
}

void TutorialSave::IncreaseStep() {
    CurStep++;
    On::NextStepTutorial.Post();
}

bool TutorialSave::MarkLessonItemsGranted(Lesson lesson) {
    bool isFirst = AddIfMissing(Supplied, int(lesson));
    Save::MarkRecordsChanged();
    return isFirst;
}

void TutorialSave::FinishLesson(Lesson lesson) {
    if (!AddIfMissing(Complete, int(lesson))) return;
    On::CompleteTutorial.Post(int(lesson));
    Save::MarkRecordsChanged();
}

void TutorialSave::Fix() {
    auto& gear = Save::Equipment.Dictionary;
    auto& heroes = Save::Skin.Dictionary;
    auto skipIf = [&](Lesson lesson, bool isDone) {
        if (isDone) AddIfMissing(Complete, int(lesson));
    };
    skipIf(Lesson::Chest, !gear.empty());
    skipIf(Lesson::Equipment, std::ranges::any_of(gear, [](auto& item) { return item.second.Equiped; }));
    skipIf(Lesson::Hero, std::ranges::any_of(heroes, [](auto& hero) { return hero.second.Star > 0; }));
    skipIf(Lesson::Arena, Save::General.IsPlayedPvp);
}
