#include "panels/rewards/RewardList.h"

#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "panels/rewards/CurrencyBar.h"

namespace {
struct Stack {
    LootData Reward;
    int Count = 1;
};

// Returns a key that is equal for all pieces of equipment with the same icon.
std::string GetIconKey(const LootData& gear) {
    auto* special = std::get_if<EquipmentDataSuper>(&gear.Data);
    return ToText(gear) + (special && special->IsSuper ? " super" : "");
}

// Returns one stack for each icon. Equipment with equal icons shares a stack if the list is long.
std::vector<Stack> StackRewards(const std::vector<LootData>& rewards) {
    constexpr size_t maxSingleIcons = 60;
    bool isLong = rewards.size() > maxSingleIcons;
    std::vector<Stack> stacks;
    std::map<std::string, size_t> stackByIcon;
    for (const LootData& reward : rewards) {
        if (!isLong || !reward.AsEquipment()) {
            stacks.push_back({reward});
            continue;
        }
        auto [entry, isNewIcon] = stackByIcon.try_emplace(GetIconKey(reward), stacks.size());
        if (isNewIcon) stacks.push_back({reward});
        else stacks[entry->second].Count++;
    }
    return stacks;
}

// If the reward is a currency whose counter is on the screen, animates it from its icon into the counter.
void SendToCounter(const LootData& reward, const UIRewardItem& from) {
    const CurrencyData* currency = reward.AsCurrency();
    if (auto* counter = currency ? CurrencyBar::FindVisibleCounter(currency->Type) : nullptr)
        counter->AnimateGain(currency->Value, from.Owner().WorldPosition());
}
}  // namespace

RoutineHandle RewardList::ShowRewards(const std::vector<LootData>& rewards) {
    for (const Stack& stack : StackRewards(rewards)) {
        auto* icon = UIRewardItem::Spawn(stack.Reward, Owner());
        if (!icon) continue;
        if (stack.Count > 1) icon->txtAmount->SetText("X" + std::to_string(stack.Count));
        icon->ShowLight(Glows);
        items.push_back({icon, stack.Reward, stack.Count});
    }
    Run(revealing, RevealIcons(), {}, Segment::Real);
    return revealing;
}

void RewardList::AnimateCurrenciesToCounters() {
    for (const Item& item : items) SendToCounter(item.Reward, *item.Icon);
}

void RewardList::Clear() {
    revealing.Kill();
    AnimateCurrenciesToCounters();
    for (auto& item : items) {
        item.Icon->Owner().Scale = {1, 1};
        Pool::Release(item.Icon->Owner());
    }
    items.clear();
}

void RewardList::MultiplyRewards(int factor) {
    for (auto& [icon, reward, count] : items) {
        LootData additional = reward;
        additional.Pow(factor - 1);
        SendToCounter(additional, *icon);
        reward.Pow(factor);
        if (reward.AsCurrency() || reward.AsFragment()) {
            icon->Set(reward);
        } else if (reward.AsEquipment()) {
            count *= factor;
            icon->txtAmount->SetText("X" + std::to_string(count));
        } else {
            icon->SetAmount(reward.GetIdOrAmount() * factor);
        }
    }
}

Routine RewardList::RevealIcons() {
    constexpr double interval = .1, maxDuration = 2;  // seconds
    auto* scroll = Owner().FindComponentInParents<Scroll>();
    for (auto& item : items) item.Icon->Owner().Scale = {0, 0};
    for (size_t i = 0; i < items.size(); i++) {
        Object& icon = items[i].Icon->Owner();
        if (scroll) scroll->ScrollIntoView(icon);
        ScaleTo(icon, {1, 1}, {.Seconds = .15f, .Curve = Ease::OutBack, .RealTime = true});
        Sound::Play("UICommon/reward_item");
        co_await Seconds(std::min(interval, maxDuration / double(items.size())));
    }
    if (scroll) scroll->ScrollTo(0);
    co_await Seconds(.2);
}

COMPONENT(RewardList)
