#pragma once
#include "app/workshop/abilities/AbilityTrial.h"

// An ability and the moment at which the sheet shows it.
struct SheetEntry {
    const AbilityEntity* Ability;
    AbilityStage Stage;
    int BestStep;  // the step in which the ability hits the most enemies
};

struct SheetLayout {
    std::vector<int> StepOffsets;  // the steps to show, relative to the `BestStep` of each ability
    int PicturesPerLine;
};

// Draws each ability at the moments in `layout.StepOffsets` and saves the sheet. Returns false if the file cannot be
// written.
bool DrawAbilitySheet(const std::string& file, const std::vector<SheetEntry>& entries, const SheetLayout& layout);
