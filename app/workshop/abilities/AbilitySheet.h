#pragma once
#include "app/workshop/abilities/AbilityTrial.h"

// What belongs on a sheet.
struct SheetRow {
    const AbilityEntity* Ability;
    Growth Stage;
    int BestMoment;  // at which it hits most
};

// Draws one row after the other, with so many pictures side by side: each row shows the same moments, in steps before
// and after its best one. False: the file cannot be written.
bool DrawAbilitySheet(const std::string& file, const std::vector<SheetRow>& rows, const std::vector<int>& moments,
                      int columns);
