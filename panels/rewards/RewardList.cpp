#include "panels/rewards/RewardList.h"

#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "panels/rewards/CurrencyBar.h"

RoutineHandle RewardList::Show(const std::vector<LootData>& rewards) {
    for (const LootData& reward : rewards)
        if (auto* icon = UIRewardItem::Spawn(reward, Owner())) {
            icon->ShowLight(true);
            items.push_back({icon, reward});
        }
    revealing.Kill();
    revealing = Run(Reveal());
    return revealing;
}

void RewardList::Pour(int times) {
    for (auto& [icon, reward] : items) {
        auto* money = reward.Currency();
        if (auto* counter = money ? CurrencyBar::Of(money->Type) : nullptr)
            counter->Receive(money->Value * uint64_t(times), icon->Owner().WorldPosition());
    }
}

void RewardList::Clear() {
    revealing.Kill();
    Pour();
    for (auto& item : items) {
        item.Icon->Owner().Scale = {1, 1};
        Pool::GiveBack(item.Icon->Owner());
    }
    items.clear();
}

Routine RewardList::Reveal() {
    constexpr double pause = .1, longest = 2;  // seconds
    auto* scroll = Owner().GetAbove<Scroll>();
    for (auto& item : items) item.Icon->Owner().Scale = {0, 0};
    for (size_t i = 0; i < items.size(); i++) {
        Object& icon = items[i].Icon->Owner();
        if (scroll) scroll->Show(icon);
        ScaleTo(icon, {1, 1}, {.15f, Ease::OutBack});
        Sound::Play("UICommon/reward_item");
        co_await Seconds(std::min(pause, longest / double(items.size())));
    }
    if (scroll) scroll->GlideTo(0);
    co_await Seconds(.2);
}

COMPONENT(RewardList)
