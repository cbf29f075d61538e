// The panel that opens chests, one after the other. The player already owns their content. OpeningChest.cpp plays the
// animation.
#include "ui/shop/chests/UIChest.h"

#include "content/Constant.h"
#include "engine/base/Time.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Rewards.h"
#include "save/player/Skins.h"
#include "ui/shop/chests/UINewHero.h"

namespace {
// Returns how often the reward at `index` occurs again later in the list.
int CountLaterCopies(const std::vector<LootData>& rewards, size_t index) {
    const auto firstLaterReward = rewards.begin() + std::ptrdiff_t(index) + 1;
    return int(std::count(firstLaterReward, rewards.end(), rewards[index]));
}
}  // namespace

void UIChest::OnWake() { sg->EventReached.Connect(*this, &UIChest::OnEvent); }

void UIChest::ShowClosedChest(ChestType type) {
    chestType = type;
    isNextChestRequested = false;
    openingAnimation.Kill();
    HideEffects();
    HideReward();
    objContinue->SetActive(false);
    objOpen->SetActive(true);
    if (!IsActive()) Show();
    ResetChestFigure();
}

void UIChest::HideReward() {
    reward->ShowContent(false);
    reward->ShowDesc(false);
}

void UIChest::ResetChestFigure() {
    sg->SetSkin(Constant::ChestToSkin.at(chestType));
    sg->TimeScale = 1;
    sg->PlayLooping("Idle");
}

void UIChest::Show(ChestType type, const EquipmentSave& equipment) {
    heroId.reset();
    rarity = equipment.Rarity;
    ShowClosedChest(type);
    reward->Set(equipment.Id);
}

void UIChest::ShowBannerS(ChestType type, const LootData& drawnReward, int heroCopiesInLaterChests) {
    const bool isKey = drawnReward.Type == LootType::Currency;
    const bool isHero = drawnReward.Type == LootType::Hero;
    if (isKey) ShowChestWithKey(type, drawnReward);
    else if (isHero) ShowChestWithHero(type, int(drawnReward.GetIdOrAmount()), heroCopiesInLaterChests);
    else ShowChestWithEquipment(type, std::get<EquipmentDataSuper>(drawnReward.Data));
    Open();
}

void UIChest::ShowChestWithEquipment(ChestType type, const EquipmentDataSuper& equipment) {
    Show(type, Save::Equipment.Dictionary.at(equipment.IdInSave));
}

void UIChest::ShowChestWithKey(ChestType type, const LootData& keyReward) {
    heroId.reset();
    rarity = RarityEquipment::Epic;
    ShowClosedChest(type);
    reward->ShowKeyReward(keyReward);
}

void UIChest::ShowChestWithHero(ChestType type, int newHeroId, int heroCopiesInLaterChests) {
    heroId = newHeroId;
    rarity = RarityEquipment::Legendary;
    ShowClosedChest(type);
    const int copiesIncludingThisOne = Save::Skin.FindHero(newHeroId)->Count - heroCopiesInLaterChests;
    isNew = copiesIncludingThisOne == 1;
    reward->SetHeroId(newHeroId, isNew);
    On::OpenChestSCoroutine.Post(true);  // the reveal of the hero starts
}

void UIChest::OpenChests(ChestType type, std::vector<LootData> rewards) {
    if (rewards.size() == 1) OpenChestWithReward(type, rewards.front(), /*heroCopiesInLaterChests=*/0);
    else Run(batch, PlayChestOpenings(type, std::move(rewards)));
}

Routine UIChest::PlayChestOpenings(ChestType type, std::vector<LootData> rewards) {
    for (size_t i = 0; i < rewards.size(); i++) {
        const int copiesInLaterChests = CountLaterCopies(rewards, i);
        OpenChestWithReward(type, rewards[i], copiesInLaterChests);
        if (IsRewardBelowEpic()) AccelerateOpening();
        co_await WaitUntilRewardIsSeen();
    }
    Hide();
    Rewards::Show(rewards);
}

void UIChest::AccelerateOpening() {
    constexpr float fastSpeed = 1.5f;
    sg->TimeScale = fastSpeed;
}

bool UIChest::IsNewHeroPanelOpen() const { return heroId && GetPanel<UINewHero>().IsActive(); }

// Waits until the chest has opened and the panel of a new hero is closed. Then waits for a moment, or until the player
// continues with the next chest.
Routine UIChest::WaitUntilRewardIsSeen() {
    constexpr float maxDuration = .6f;  // seconds
    co_await Until([this] { return IsDone() && !IsNewHeroPanelOpen(); });
    for (float elapsed = 0; elapsed < maxDuration && !isNextChestRequested; elapsed += Time::Step) co_await NextStep();
}

void UIChest::Continue() {
    if (batch.IsRunning()) isNextChestRequested = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView);
