#pragma once
#include "panels/rewards/UIRewardItem.h"

// Reward icons that spring up one after another.
class RewardList : public Component {
public:
    bool Glows = true;  // behind each icon
    FIELDS(Glows)

    // Adds an icon for each reward that has one, and lets all spring up. Wait for the answer: co_await list->Show(…).
    RoutineHandle Show(const std::vector<LootData>& rewards);
    size_t GetCount() const { return items.size(); }
    // Lets money fly from there into its counter, if the screen has one.
    void SendMoneyToCounters();
    // The same, and takes them away.
    void Clear();
    // What a run has brought has become so many times as much: each icon says so, and the money that has come flies.
    void Multiply(int factor);

private:
    Routine RevealIcons();

    struct Item {
        UIRewardItem* Icon;
        LootData Reward;
        int Count;  // of pieces of gear
    };
    std::vector<Item> items;
    RoutineHandle revealing;
};
