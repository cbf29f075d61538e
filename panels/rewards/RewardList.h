#pragma once
#include "panels/rewards/UIRewardItem.h"

// Reward icons that spring up one after another.
class RewardList : public Component {
public:
    bool Glows = true;  // behind each icon
    FIELDS(Glows)

    // Adds an icon for each reward that has one, and lets all spring up. Wait for the answer: co_await list->Show(…).
    RoutineHandle Show(const std::vector<LootData>& rewards);
    size_t Count() const { return items.size(); }
    // Lets money fly from there into its counter, if the screen has one; with `times`, so many times as much.
    void Pour(int times = 1);
    // The same, and takes them away.
    void Clear();

private:
    Routine Reveal();

    struct Item {
        UIRewardItem* Icon;
        LootData Reward;
    };
    std::vector<Item> items;
    RoutineHandle revealing;
};
