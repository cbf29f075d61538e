#pragma once
#include "app/workshop/abilities/AbilityTrial.h"

// An ability and the moment at which the sheet shows it.
struct SheetRow {
    const AbilityEntity* Ability;
    AbilityStage Stage;
    int BestMoment;  // the step in which the ability hits the most enemies
};

// Draws each ability at several moments and saves the sheet. Returns false if the file cannot be written.
// `stepOffsets` are steps relative to the best moment of each ability. `picturesPerLine` is the number of pictures per
// line.
bool DrawAbilitySheet(const std::string& file, const std::vector<SheetRow>& rows, const std::vector<int>& stepOffsets,
                      int picturesPerLine);
