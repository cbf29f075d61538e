#pragma once
#include "panels/rewards/IconGrid.h"
#include "panels/rewards/UIRewardItem.h"

// A list of reward icons that pop up one after the other.
class RewardList : public Component {
public:
    bool Glows = true;  // whether each icon has a glow behind it
    // Size in pixels of the area for the icons. If there are too many for it, they shrink to as little as half of their
    // size. Requires a grid. 0 = the icons never shrink.
    Vec Area;
    FIELDS(Glows, Area)

    // Adds icons for the rewards, and reveals all icons one after the other. Use `co_await list->ShowRewards(…)` to
    // wait for the end of the animation.
    RoutineHandle ShowRewards(const std::vector<LootData>& rewards);
    size_t GetCount() const { return items.size(); }
    // Lets the currencies fly from their icons into their counters. Skips currencies without a counter on the screen.
    void FlyCurrenciesToCounters();
    void ClearIcons();
    // Multiplies the shown rewards by `factor`. Lets the additional currencies fly into their counters.
    void MultiplyRewards(int factor);

private:
    struct Item {
        UIRewardItem* Icon;
        LootData Reward;
        int Count;  // number of equal rewards that share the icon
    };
    void OnWake() override;
    void AddIcon(const LootData& reward, int count);
    void ApplyGrid(const IconGrid& iconGrid);
    Routine RevealIcons();

    std::vector<Item> items;
    RoutineHandle revealing;
    float iconScale = 1;
    // The number of columns, and the gap between them in pixels, as set by the template.
    int normalColumnCount = 0;
    float normalGap = 0;
};
