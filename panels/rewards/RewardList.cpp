// The icons of received rewards. They appear one by one, and currencies can then fly into their counters. If `Area` is
// set and there are too many icons for it, the list shrinks them.
//
// An icon can stand for several rewards:
// - Currencies and fragments contain their amount, so each icon shows a single reward.
// - Equal pieces of equipment, and equal tokens of events, can share an icon. `Item::Count` is their number.
#include "panels/rewards/RewardList.h"

#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/RewardStack.h"

namespace {
// If the reward is a currency whose counter is on the screen, lets it fly from its icon into the counter.
void FlyToCounter(const LootData& reward, const UIRewardItem& icon) {
    const CurrencyData* currency = reward.AsCurrency();
    if (!currency) return;
    if (auto* counter = CurrencyBar::FindVisibleCounter(currency->Type))
        counter->AnimateGain(currency->Value, icon.Owner().WorldPosition());
}

// Whether the reward itself contains an amount, such as 50 coins. Equal rewards then have separate icons.
bool HasOwnAmount(const LootData& reward) { return reward.AsCurrency() || reward.AsFragment(); }

// Describes what `count` equal rewards contain together: "X3" for three swords, or "15" for three rewards of five
// pumpkins.
std::string GetCountText(const LootData& reward, int count) {
    if (reward.AsEquipment()) return "X" + std::to_string(count);
    const int64_t tokensPerReward = reward.GetIdOrAmount();
    return std::to_string(tokensPerReward * count);
}
}  // namespace

void RewardList::OnWake() {
    const Box& grid = *GetComponent<Box>();
    normalColumnCount = grid.Grid;
    normalGap = grid.Gap;
}

// Adds the rewards to the list. Then reveals all icons, including those of earlier rewards, because their size may have
// changed.
RoutineHandle RewardList::ShowRewards(const std::vector<LootData>& rewards) {
    for (const RewardStack& stack : StackRewards(rewards)) AddIcon(stack.Reward, stack.Count);
    const bool hasLimitedArea = Area.X > 0;
    if (hasLimitedArea && !items.empty()) {
        const Vec iconSize = items.front().Icon->GetComponent<Box>()->Size;
        ApplyGrid(FitIconsIntoArea(int(items.size()), iconSize, Area, normalColumnCount, normalGap));
    }
    Run(revealing, RevealIcons(), Segment::Real);
    return revealing;
}

void RewardList::AddIcon(const LootData& reward, int count) {
    auto* icon = UIRewardItem::Spawn(reward, Owner());
    if (!icon) return;  // this type of reward has no icon
    if (count > 1) icon->txtAmount->SetText(GetCountText(reward, count));
    icon->ShowLight(Glows);
    items.push_back({icon, reward, count});
}

// The layout reserves the full size for each icon, even if the icon is drawn smaller. For example, an icon of 200
// pixels at half size has 50 unused pixels on each side. To remove them, the gap between two icons becomes 100 pixels
// smaller, and the padding at the edges is -50 pixels.
void RewardList::ApplyGrid(const IconGrid& iconGrid) {
    iconScale = iconGrid.Scale;
    const float unusedSpace = items.front().Icon->GetComponent<Box>()->Size.X * (1 - iconScale);
    Box& grid = *GetComponent<Box>();
    grid.Grid = iconGrid.ColumnCount;
    grid.Gap = normalGap - unusedSpace;
    const float padding = -unusedSpace / 2;
    grid.Pad = {padding, padding, padding, padding};
}

Routine RewardList::RevealIcons() {
    constexpr double maxInterval = .1, maxTotalDuration = 2, finalPause = .2;  // seconds
    const double interval = std::min(maxInterval, maxTotalDuration / double(items.size()));
    for (const Item& item : items) item.Icon->Owner().Scale = {0, 0};
    auto* scroll = Owner().FindComponentInParents<Scroll>();
    for (const Item& item : items) {
        Object& icon = item.Icon->Owner();
        if (scroll) scroll->ScrollIntoView(icon);
        ScaleTo(icon, {iconScale, iconScale}, {.Seconds = .15f, .Curve = Ease::OutBack, .RealTime = true});
        Sound::Play("UICommon/reward_item");
        co_await Seconds(interval);
    }
    if (scroll) scroll->ScrollTo(0);
    co_await Seconds(finalPause);
}

void RewardList::FlyCurrenciesToCounters() {
    for (const Item& item : items) FlyToCounter(item.Reward, *item.Icon);
}

void RewardList::MultiplyRewards(int factor) {
    for (Item& item : items) {
        if (HasOwnAmount(item.Reward)) {
            FlyToCounter(MultiplyAmount(item.Reward, factor - 1), *item.Icon);  // only what the player gains now
            item.Reward = MultiplyAmount(item.Reward, factor);
            item.Icon->Set(item.Reward);
        } else {
            item.Count *= factor;
            item.Icon->txtAmount->SetText(GetCountText(item.Reward, item.Count));
        }
    }
}

void RewardList::ClearIcons() {
    revealing.Kill();
    for (const Item& item : items) {
        item.Icon->Owner().Scale = {1, 1};  // the animation that reveals the icon may have been interrupted
        Pool::Release(item.Icon->Owner());
    }
    items.clear();
}

COMPONENT(RewardList);
