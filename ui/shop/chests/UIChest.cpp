#include "ui/shop/chests/UIChest.h"

#include "content/Constant.h"
#include "engine/base/Time.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Rewards.h"
#include "save/player/Skins.h"
#include "ui/shop/chests/UINewHero.h"

namespace {
RarityEquipment GetNextRarity(RarityEquipment rarity) {
    using enum RarityEquipment;
    static const std::map<RarityEquipment, RarityEquipment> next = {
        {Common, Uncommon}, {Uncommon, Rare}, {Rare, Epic}, {Epic, Ancient}, {Ancient, Legendary}};
    return next.at(rarity);
}

Color GetLightColor(RarityEquipment rarity) {
    Color color;
    const bool isColored = rarity != RarityEquipment::Common;
    if (isColored) FromText(Constant::RarityToHexColor.at(rarity), color);
    return color;
}

void RestartEffect(Object& effect) {
    effect.SetActive(false);
    effect.SetActive(true);
}

// Returns how often the reward at `index` occurs again later in the list.
int CountLaterCopies(const std::vector<LootData>& rewards, size_t index) {
    const auto firstLaterReward = rewards.begin() + std::ptrdiff_t(index) + 1;
    return int(std::count(firstLaterReward, rewards.end(), rewards[index]));
}

const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}

// Events of the opening animation.
constexpr const char *LidOpensEvent = "text_Card", *DescriptionEvent = "text";

void NotifyHeroRevealStarted() { On::OpenChestSCoroutine.Post(true); }
void NotifyHeroRevealEnded() { On::OpenChestSCoroutine.Post(false); }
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

void UIChest::HideEffects() {
    for (Object* effect : {&burst->Owner(), &rising->Owner(), beam, gathering, flash}) effect->SetActive(false);
    SetLightColorForRarity(RarityEquipment::Common);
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
    NotifyHeroRevealStarted();
}

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(openingAnimation, PlayOpening());
}

void UIChest::OnEvent(const std::string& animationEvent) {
    if (animationEvent == "rise") ChangeLightToNextRarity();
}

// Changes the light to the color of the next rarity.
void UIChest::ChangeLightToNextRarity() {
    SetLightColorForRarity(GetNextRarity(lightRarity));
    const std::string rarityName = GetEnumName(lightRarity);
    Sound::Play("Chest/" + rarityName);
    rising->particles = Effect::Find("Rise/" + rarityName);
    RestartEffect(rising->Owner());
    PulseChestAndAura();
}

void UIChest::PulseChestAndAura() {
    constexpr float chestGrowth = .18f, auraGrowth = .5f;  // fractions of the normal size
    constexpr float auraDuration = .5f;                    // seconds
    Object& chest = sg->Owner();
    Pulse(chest, chestGrowth);
    Pulse(aura->Owner(), auraGrowth, auraDuration);
}

void UIChest::SetLightColorForRarity(RarityEquipment newRarity) {
    lightRarity = newRarity;
    aura->Tint = GetLightColor(lightRarity);
    glow->Tint = GetLightColor(lightRarity);
}

Routine UIChest::PlayOpening() {
    Sound::Play("Open-Chest");
    if (heroId) co_await RevealHero();
    else co_await RevealItem();
    objContinue->SetActive(true);
    sg->PlayLooping("Idle");
    On::OpenChestAnimate.Post(chestType);
}

Routine UIChest::RevealItem() {
    const AnimationPlayback animation = PlayChestAnimation(GetEnumName(rarity) + "_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    ShowRewardCard();
    co_await animation.WaitForEvent(DescriptionEvent);
    ShowRewardDescription();
    co_await animation;
}

// Introduces the hero on a separate panel. The card of the hero appears at the end.
Routine UIChest::RevealHero() {
    Sound::Play("UICommon/GachaPhase1SFX");
    const AnimationPlayback animation = PlayChestAnimation("Hero_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    OpenNewHeroPanel();
    co_await animation.WaitForEvent(DescriptionEvent);
    ShowRewardDescription();
    co_await animation;
    Sound::Play("UICommon/GachaEpicSFX");
    ShowRewardCard();
}

void UIChest::ShowRewardDescription() {
    Sound::Play(GetFanfare(rarity));
    reward->ShowDesc(true);
}

void UIChest::OpenLid() {
    gathering->SetActive(false);
    burst->particles = Effect::Find("Find/" + GetEnumName(lightRarity));
    burst->Owner().SetActive(true);
    beam->SetActive(true);
    flash->SetActive(lightRarity >= RarityEquipment::Epic);
    sg->SetSkin(Constant::ChestToSkin.at(chestType) + "Open");
}

void UIChest::OpenNewHeroPanel() {
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, NotifyHeroRevealEnded);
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
