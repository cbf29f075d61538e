#pragma once
#include "panels/rewards/UIRewardItem.h"

// A list of reward icons that pop up one after the other.
class RewardList : public Component {
public:
    bool Glows = true;  // whether each icon has a glow behind it
    FIELDS(Glows)

    // Adds an icon for each reward that has one, and animates all icons. The result can be awaited: co_await
    // list->Show(…).
    RoutineHandle Show(const std::vector<LootData>& rewards);
    size_t GetCount() const { return items.size(); }
    // Animates the currencies from their icons into their counters, if these are on the screen.
    void SendMoneyToCounters();
    // Sends the currencies to their counters and removes all icons.
    void Clear();
    // Multiplies the shown rewards by `factor` and sends the additional currencies to their counters.
    void Multiply(int factor);

private:
    Routine RevealIcons();

    struct Item {
        UIRewardItem* Icon;
        LootData Reward;
        int Count;  // number of pieces of equipment that share the icon
    };
    std::vector<Item> items;
    RoutineHandle revealing;
};
