// How the player opens several chests together. They open one after the other, and faster if they contain nothing
// special. At the end, a pop-up shows all rewards.
#include "engine/base/Time.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Rewards.h"
#include "save/player/Skins.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UINewHero.h"

namespace {
// Whether the chest at `index` contains the player's first copy of a hero. The player has already received the content
// of all chests, so this is the case if all copies come from this chest and later ones.
bool HasFirstCopyOfHero(const std::vector<LootData>& rewards, size_t index) {
    const LootData& reward = rewards[index];
    if (reward.Type != LootType::Hero) return false;
    const int ownedCopies = Save::Skin.FindHero(int(reward.GetIdOrAmount()))->Count;
    const auto copiesFromHereOn = std::count(rewards.begin() + std::ptrdiff_t(index), rewards.end(), reward);
    return ownedCopies == copiesFromHereOn;
}
}  // namespace

void UIChest::OpenChests(ChestType type, std::vector<LootData> rewards) {
    if (rewards.size() == 1) OpenChestWithReward(type, rewards.front(), HasFirstCopyOfHero(rewards, 0));
    else Run(batch, PlayChestOpenings(type, std::move(rewards)));
}

Routine UIChest::PlayChestOpenings(ChestType type, std::vector<LootData> rewards) {
    for (size_t i = 0; i < rewards.size(); i++) {
        OpenChestWithReward(type, rewards[i], HasFirstCopyOfHero(rewards, i));
        if (IsRewardBelowEpic()) AccelerateOpening();
        co_await WaitUntilRewardIsSeen();
    }
    Hide();
    Rewards::Show(rewards);
}

void UIChest::AccelerateOpening() {
    constexpr float fastSpeed = 1.5f;
    ChestFigure().TimeScale = fastSpeed;
}

bool UIChest::IsNewHeroPanelOpen() const { return prize.HeroId && GetPanel<UINewHero>().IsActive(); }

// Waits until the chest has opened and the panel of a new hero is closed. Then waits for a moment, or until the player
// continues with the next chest.
Routine UIChest::WaitUntilRewardIsSeen() {
    constexpr float maxDuration = .6f;  // seconds
    co_await Until([this] { return IsDone() && !IsNewHeroPanelOpen(); });
    for (float elapsed = 0; elapsed < maxDuration && !isNextChestRequested; elapsed += Time::Step) co_await NextStep();
}
