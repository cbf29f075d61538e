#pragma once
#include "app/workshop/abilities/AbilityTrial.h"

// An ability that the sheet shows.
struct SheetRow {
    const AbilityEntity* Ability;
    Growth Stage;
    int BestMoment;  // the step in which the ability hits the most enemies
};

// Draws `columns` pictures per line and saves the sheet. Each row shows its ability at the same `moments`, which are
// steps relative to its best moment. Returns false if the file cannot be written.
bool DrawAbilitySheet(const std::string& file, const std::vector<SheetRow>& rows, const std::vector<int>& moments,
                      int columns);
