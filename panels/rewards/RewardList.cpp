// The icons of received rewards. They appear one by one, and can then fly into the currency counters. If there are
// many, the list shrinks them.
#include "panels/rewards/RewardList.h"

#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "panels/rewards/CurrencyBar.h"

namespace {
struct RewardStack {
    LootData Reward;
    int Count = 1;
};

bool IsEquipmentWithSameIcon(const LootData& reward, const LootData& other) {
    const EquipmentData *piece = reward.AsEquipment(), *otherPiece = other.AsEquipment();
    if (!piece || !otherPiece) return false;
    return piece->Id == otherPiece->Id && piece->Rarity == otherPiece->Rarity &&
           IsHeroBannerEquipment(reward) == IsHeroBannerEquipment(other);
}

// Returns a stack for each icon in the list. Usually, each reward has its own icon. If there are very many rewards, all
// pieces of equipment that look the same share an icon.
std::vector<RewardStack> StackRewards(const std::vector<LootData>& rewards) {
    constexpr size_t maxSingleIcons = 60;
    const bool isLongList = rewards.size() > maxSingleIcons;
    std::vector<RewardStack> stacks;
    for (const LootData& reward : rewards) {
        auto hasSameIcon = [&](const RewardStack& stack) { return IsEquipmentWithSameIcon(stack.Reward, reward); };
        auto matchingStack = std::ranges::find_if(stacks, hasSameIcon);
        const bool sharesStack = isLongList && matchingStack != stacks.end();
        if (sharesStack) matchingStack->Count++;
        else stacks.push_back({reward});
    }
    return stacks;
}

// If the reward is a currency whose counter is on the screen, animates it from its icon into the counter.
void SendToCounter(const LootData& reward, const UIRewardItem& icon) {
    const CurrencyData* currency = reward.AsCurrency();
    if (!currency) return;
    if (auto* counter = CurrencyBar::FindVisibleCounter(currency->Type))
        counter->AnimateGain(currency->Value, icon.Owner().WorldPosition());
}

void ShowCount(UIRewardItem& icon, int count) { icon.txtAmount->SetText("X" + std::to_string(count)); }

void ReleaseIcon(UIRewardItem& icon) {
    const Vec normalScale{1, 1};  // the animation that reveals the icon may have been interrupted
    icon.Owner().Scale = normalScale;
    Pool::Release(icon.Owner());
}
}  // namespace

void RewardList::OnWake() {
    const Box& grid = *GetComponent<Box>();
    normalColumnCount = grid.Grid;
    gap = grid.Gap;
}

RoutineHandle RewardList::ShowRewards(const std::vector<LootData>& rewards) {
    for (const RewardStack& stack : StackRewards(rewards)) AddIcon(stack.Reward, stack.Count);
    const bool canShrink = Area.X > 0 && !items.empty();
    if (canShrink) {
        const Vec iconSize = items.front().Icon->GetComponent<Box>()->Size;
        ApplyGrid(FitIconsIntoArea(int(items.size()), iconSize, Area, normalColumnCount, gap));
    }
    Run(revealing, RevealIcons(), Segment::Real);
    return revealing;
}

void RewardList::AddIcon(const LootData& reward, int count) {
    auto* icon = UIRewardItem::Spawn(reward, Owner());
    if (!icon) return;  // this type of reward has no icon
    if (count > 1) ShowCount(*icon, count);
    icon->ShowLight(Glows);
    items.push_back({icon, reward, count});
}

void RewardList::ApplyGrid(const IconGrid& iconGrid) {
    iconScale = iconGrid.Scale;
    // The layout ignores the scale of icons, so each icon still has its normal size there. A smaller gap and a negative
    // padding remove the space that the shrunk icons leave free around them.
    const float unusedSpace = items.front().Icon->GetComponent<Box>()->Size.X * (1 - iconScale);
    Box& grid = *GetComponent<Box>();
    grid.Grid = iconGrid.ColumnCount;
    grid.Gap = gap - unusedSpace;
    grid.Pad = {-unusedSpace / 2, -unusedSpace / 2, -unusedSpace / 2, -unusedSpace / 2};
}

void RewardList::FlyCurrenciesToCounters() {
    for (const Item& item : items) SendToCounter(item.Reward, *item.Icon);
}

void RewardList::FlyCurrenciesAndClearIcons() {
    revealing.Kill();
    FlyCurrenciesToCounters();
    for (const Item& item : items) ReleaseIcon(*item.Icon);
    items.clear();
}

void RewardList::MultiplyRewards(int factor) {
    for (Item& item : items) {
        const LootData additionalReward = MultiplyAmount(item.Reward, factor - 1);
        SendToCounter(additionalReward, *item.Icon);
        MultiplyItem(item, factor);
    }
}

void RewardList::MultiplyItem(Item& item, int factor) {
    const bool hasAmount = item.Reward.AsCurrency() || item.Reward.AsFragment();
    if (hasAmount) {
        item.Reward = MultiplyAmount(item.Reward, factor);
        item.Icon->Set(item.Reward);
        return;
    }
    // All other rewards cannot be multiplied. The player receives several of them.
    item.Count *= factor;
    const int64_t eventTokens = item.Reward.GetIdOrAmount();  // such as pumpkins
    if (item.Reward.AsEquipment()) ShowCount(*item.Icon, item.Count);
    else item.Icon->SetAmount(eventTokens * item.Count);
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

COMPONENT(RewardList);
