#pragma once
#include "content/Content.h"

// Whether the loaded tables fit together, where a single column cannot say so.
class Fit {
public:
    Fit(const std::string& folder, const Schema& schema, ContentVariant variant, Faults& faults)
        : folder(folder), schema(schema), variant(variant), faults(faults) {}

    // Notes what is wrong with that table, in the variant that is loaded, unless it is right.
    void Need(bool right, const std::string& table, const std::string& what) {
        if (right) return;
        bool isB = variant == ContentVariant::B && schema.Find(table + "B");
        faults.push_back({folder + "/" + table + (isB ? "B.tsv" : ".tsv"), 0, what});
    }

private:
    std::string folder;
    const Schema& schema;
    ContentVariant variant;
    Faults& faults;
};

void FitBattle(Fit& fit);
void FitProgression(Fit& fit);
void FitStore(Fit& fit);
void FitQuests(Fit& fit);
void FitArena(Fit& fit);
void FitBosses(Fit& fit);
void FitEvents(Fit& fit);
