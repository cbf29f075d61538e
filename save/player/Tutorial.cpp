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

bool TutorialSave::TryMarkLessonItemsGranted(Lesson lesson) {
    bool isFirst = AddIfMissing(Supplied, int(lesson));
    Save::MarkRecordsChanged();
    return isFirst;
}

void TutorialSave::FinishLesson(Lesson lesson) {
    const bool wasUnfinished = AddIfMissing(Complete, int(lesson));
    if (!wasUnfinished) return;
    On::CompleteTutorial.Post(int(lesson));
    Save::MarkRecordsChanged();
}

void TutorialSave::SkipLessonsAboutUsedFeatures() {
    const auto& equipment = Save::Equipment.Pieces();
    const auto& heroes = Save::Skin.Heroes();
    const bool ownsEquipment = !equipment.empty();
    const bool wearsEquipment = std::ranges::any_of(equipment, [](auto& entry) { return entry.second.Equiped; });
    const bool hasUpgradedHero = std::ranges::any_of(heroes, [](auto& entry) { return entry.second.Star > 0; });
    const bool hasPlayedInArena = Save::General.IsPlayedPvp;
    if (ownsEquipment) AddIfMissing(Complete, int(Lesson::Chest));
    if (wearsEquipment) AddIfMissing(Complete, int(Lesson::Equipment));
    if (hasUpgradedHero) AddIfMissing(Complete, int(Lesson::Hero));
    if (hasPlayedInArena) AddIfMissing(Complete, int(Lesson::Arena));
}
