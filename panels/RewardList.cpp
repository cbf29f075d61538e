/*
 * Spawns a lit icon for each reward that has a template, then pops the icons in one by one. Show
 * appends to the icons already listed, and Clear empties the list.
 */
#include "panels/RewardList.h"

#include "engine/Pool.h"
#include "engine/Sound.h"
#include "engine/Tween.h"

RoutineHandle RewardList::Show(const std::vector<LootData>& rewards) {
    for (const LootData& reward : rewards)
        if (auto* icon = UIRewardItem::Spawn(reward, Owner())) {
            icon->ShowLight(true);
            items.push_back(icon);
        }
    revealing.Kill();
    return revealing = Run(Reveal());
}

void RewardList::Clear() {
    revealing.Kill();
    for (auto* icon : items) {
        // A killed reveal can leave icons at scale 0, so they return to the pool at full size.
        icon->Owner().Scale = {1, 1};
        Pool::GiveBack(icon->Owner());
    }
    items.clear();
}

Routine RewardList::Reveal() {
    for (auto* icon : items) icon->Owner().Scale = {0, 0};
    for (size_t i = 0; i < items.size(); i++) {
        ScaleTo(items[i]->Owner(), {1, 1}, {.15f, Ease::OutBack});
        Sound::Play("UICommon/reward_item");
        co_await Seconds(.1);
    }
    co_await Seconds(.2);
}

COMPONENT(RewardList)
