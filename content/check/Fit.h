#pragma once
#include "content/database/Schema.h"

// Whether the loaded tables fit together, where a single column cannot say so.
class Fit {
public:
    Fit(const std::string& folder, Faults& faults) : folder(folder), faults(faults) {}

    // Notes what is wrong with that table unless it is right.
    void Need(bool right, const std::string& table, const std::string& what) {
        if (!right) faults.push_back({folder + "/" + table + ".tsv", 0, what});
    }

private:
    std::string folder;
    Faults& faults;
};

void FitBattle(Fit& fit);
void FitProgression(Fit& fit);
void FitStore(Fit& fit);
void FitEvents(Fit& fit);
