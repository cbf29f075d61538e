// The panel that opens chests. The player already owns their content. There are three ways to use the panel:
// - Show() shows a closed chest, which opens when the player taps it.
// - OpenChestWithReward() opens a chest at once.
// - OpenChests() opens several chests, one after the other.
//
// All of them first call ShowClosedChest(), and then put a piece of gear, a key or a hero into the chest. This prize
// determines the animation that Open() plays, see OpeningChest.cpp.
#include "ui/shop/chests/UIChest.h"

#include "content/Constant.h"
#include "engine/base/Time.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Rewards.h"
#include "save/player/Skins.h"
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

void UIChest::OnWake() { ChestFigure().EventReached.Connect(*this, &UIChest::OnEvent); }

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
    ChestFigure().SetSkin(Constant::ChestToSkin.at(chestType));
    ChestFigure().TimeScale = 1;
    ChestFigure().PlayLooping("Idle");
}

void UIChest::Show(ChestType type, const EquipmentSave& equipment) {
    ShowClosedChest(type);
    AddEquipment(equipment);
}

void UIChest::OpenChestWithReward(ChestType type, const LootData& drawnReward, bool isNewHero) {
    ShowClosedChest(type);
    const auto* piece = std::get_if<EquipmentDataSuper>(&drawnReward.Data);
    if (piece) AddEquipment(Save::Equipment.Pieces().at(piece->IdInSave));
    else if (drawnReward.Type == LootType::Hero) AddHero(int(drawnReward.GetIdOrAmount()), isNewHero);
    else AddKey(drawnReward);
    Open();
}

void UIChest::AddEquipment(const EquipmentSave& equipment) {
    prize = {.Rarity = equipment.Rarity};
    reward->Set(equipment.Id);
}

void UIChest::AddKey(const LootData& keyReward) {
    prize = {.Rarity = RarityEquipment::Epic};  // a key has no rarity; its chest shines like one with an epic piece
    reward->ShowKeyReward(keyReward);
}

void UIChest::AddHero(int heroId, bool isNew) {
    prize = {.Rarity = RarityEquipment::Legendary, .HeroId = heroId, .IsNewHero = isNew};
    reward->SetHeroId(heroId, isNew);
    AnnounceStartOfHeroReveal();
}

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

void UIChest::Continue() {
    if (batch.IsRunning()) isNextChestRequested = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView);
