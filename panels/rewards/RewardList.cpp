#include "panels/rewards/RewardList.h"

#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "panels/rewards/CurrencyBar.h"

namespace {
struct Pile {
    LootData Reward;
    int Count = 1;
};

// A text that two pieces of gear share if their icons look alike.
std::string LookOf(const LootData& gear) {
    auto* special = std::get_if<EquipmentDataSuper>(&gear.Data);
    return ToText(gear) + (special && special->IsSuper ? " super" : "");
}

// Nobody looks at more icons than this: in a longer list, pieces of gear that look alike share one.
std::vector<Pile> Piled(const std::vector<LootData>& rewards) {
    constexpr size_t mostIcons = 60;
    bool isLong = rewards.size() > mostIcons;
    std::vector<Pile> piles;
    std::map<std::string, size_t> ofLook;
    for (const LootData& reward : rewards) {
        size_t pile = piles.size();
        if (isLong && reward.Equipment()) pile = ofLook.try_emplace(LookOf(reward), pile).first->second;
        if (pile < piles.size()) piles[pile].Count++;
        else piles.push_back({reward});
    }
    return piles;
}

// Money flies into its counter, if the screen has one.
void Fly(const LootData& reward, const UIRewardItem& from) {
    const CurrencyData* money = reward.Currency();
    if (auto* counter = money ? CurrencyBar::FindOnScreen(money->Type) : nullptr)
        counter->AnimateGain(money->Value, from.Owner().WorldPosition());
}
}  // namespace

RoutineHandle RewardList::Show(const std::vector<LootData>& rewards) {
    for (const Pile& pile : Piled(rewards))
        if (auto* icon = UIRewardItem::Spawn(pile.Reward, Owner())) {
            if (pile.Count > 1) icon->txtAmount->SetText("X" + std::to_string(pile.Count));
            icon->ShowLight(Glows);
            items.push_back({icon, pile.Reward, pile.Count});
        }
    Run(revealing, RevealIcons(), {}, Segment::Real);
    return revealing;
}

void RewardList::SendMoneyToCounters() {
    for (const Item& item : items) Fly(item.Reward, *item.Icon);
}

void RewardList::Clear() {
    revealing.Kill();
    SendMoneyToCounters();
    for (auto& item : items) {
        item.Icon->Owner().Scale = {1, 1};
        Pool::Release(item.Icon->Owner());
    }
    items.clear();
}

void RewardList::Multiply(int factor) {
    for (auto& [icon, reward, count] : items) {
        LootData more = reward;
        more.Pow(factor - 1);
        Fly(more, *icon);
        reward.Pow(factor);
        if (reward.Currency() || reward.Fragment()) icon->Set(reward);
        else if (reward.Equipment()) icon->txtAmount->SetText("X" + std::to_string(count *= factor));
        else icon->SetAmount(reward.Number() * factor);
    }
}

Routine RewardList::RevealIcons() {
    constexpr double pause = .1, longest = 2;  // seconds
    auto* scroll = Owner().FindInParents<Scroll>();
    for (auto& item : items) item.Icon->Owner().Scale = {0, 0};
    for (size_t i = 0; i < items.size(); i++) {
        Object& icon = items[i].Icon->Owner();
        if (scroll) scroll->ScrollIntoView(icon);
        ScaleTo(icon, {1, 1}, {.Seconds = .15f, .Curve = Ease::OutBack, .RealTime = true});
        Sound::Play("UICommon/reward_item");
        co_await Seconds(std::min(pause, longest / double(items.size())));
    }
    if (scroll) scroll->ScrollTo(0);
    co_await Seconds(.2);
}

COMPONENT(RewardList)
