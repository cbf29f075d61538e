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

// Returns how many tokens of an event, such as pumpkins, the reward contains.
int64_t GetEventTokenCount(const LootData& reward) { return reward.GetIdOrAmount(); }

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
    if (canShrink) ShrinkIconsToFit();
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

// Adds columns, and shrinks the icons accordingly, until all rows fit into the area.
void RewardList::ShrinkIconsToFit() {
    constexpr float minScale = .5f;
    const Vec iconSize = items.front().Icon->GetComponent<Box>()->Size;
    const int iconCount = int(items.size());
    int columnCount = normalColumnCount;
    float scale = 1;
    auto fits = [&] {
        const int rowCount = (iconCount + columnCount - 1) / columnCount;
        return iconSize.Y * scale * float(rowCount) + gap * float(rowCount - 1) <= Area.Y;
    };
    while (!fits()) {
        const int nextCount = columnCount + 1;
        const float nextScale = (Area.X - gap * float(nextCount - 1)) / (iconSize.X * float(nextCount));
        if (nextScale < minScale) break;  // the player has to scroll
        columnCount = nextCount;
        scale = std::min(scale, nextScale);
    }
    ArrangeIcons(columnCount, scale);
}

// The layout ignores the scale of icons. So this function removes the space that shrunk icons leave free around them.
void RewardList::ArrangeIcons(int columnCount, float scale) {
    Box& grid = *GetComponent<Box>();
    const float freeSpace = items.front().Icon->GetComponent<Box>()->Size.X * (1 - scale);
    const float freeMargin = freeSpace / 2;
    iconScale = scale;
    grid.Grid = columnCount;
    grid.Gap = gap - freeSpace;
    grid.Pad = {-freeMargin, -freeMargin, -freeMargin, -freeMargin};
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
        MultiplyItemAmount(item, factor);
    }
}

void RewardList::MultiplyItemAmount(Item& item, int factor) {
    if (item.Reward.AsCurrency() || item.Reward.AsFragment()) {
        item.Reward = MultiplyAmount(item.Reward, factor);
        item.Icon->Set(item.Reward);
    } else if (item.Reward.AsEquipment()) {
        item.Count *= factor;
        ShowCount(*item.Icon, item.Count);
    } else {
        item.Count *= factor;
        item.Icon->SetAmount(GetEventTokenCount(item.Reward) * item.Count);
    }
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
