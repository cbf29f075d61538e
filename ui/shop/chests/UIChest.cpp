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
    hasPlayerContinued = false;
    opening.Kill();
    HideEffects();
    objContinue->SetActive(false);
    objOpen->SetActive(true);
    reward->ShowContent(false);
    reward->ShowDesc(false);
    if (!IsActive()) Show();
    Puppet& chestFigure = *sg;
    chestFigure.SetSkin(Constant::ChestToSkin.at(type));
    chestFigure.TimeScale = 1;
    chestFigure.PlayLooping("Idle");
}

void UIChest::HideEffects() {
    for (Object* effect : {&burst->Owner(), &rising->Owner(), beam, gathering, flash}) effect->SetActive(false);
    SetLightRarity(RarityEquipment::Common);
}

void UIChest::Show(ChestType type, const EquipmentSave& equipment) {
    heroId.reset();
    rarity = equipment.Rarity;
    ShowClosedChest(type);
    reward->Set(equipment.Id);
}

void UIChest::ShowBannerS(ChestType type, const LootData& drawnReward, int remainingCopies) {
    const bool isKey = drawnReward.Type == LootType::Currency;
    const bool isHero = drawnReward.Type == LootType::Hero;
    if (isKey) ShowChestWithKey(type, drawnReward);
    else if (isHero) ShowChestWithHero(type, int(drawnReward.GetIdOrAmount()), remainingCopies);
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

void UIChest::ShowChestWithHero(ChestType type, int newHeroId, int remainingCopies) {
    heroId = newHeroId;
    rarity = RarityEquipment::Legendary;
    ShowClosedChest(type);
    const int copiesIncludingThisOne = Save::Skin.FindHero(newHeroId)->Count - remainingCopies;
    isNew = copiesIncludingThisOne == 1;
    reward->SetHeroId(newHeroId, isNew);
    NotifyHeroRevealStarted();
}

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(opening, PlayOpening());
}

void UIChest::OnEvent(const std::string& animationEvent) {
    if (animationEvent == "rise") RaiseLightRarity();
}

// Changes the light to the color of the next rarity.
void UIChest::RaiseLightRarity() {
    SetLightRarity(GetNextRarity(lightRarity));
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

void UIChest::SetLightRarity(RarityEquipment newRarity) {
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
    const AnimationPlayback animation = sg->Play(GetEnumName(rarity) + "_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    reward->ShowContent(true);
    co_await animation.WaitForEvent(DescriptionEvent);
    ShowDescription();
    co_await animation;
}

// Introduces the hero on a separate panel. The card of the hero appears at the end.
Routine UIChest::RevealHero() {
    Sound::Play("UICommon/GachaPhase1SFX");
    const AnimationPlayback animation = sg->Play("Hero_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    IntroduceHero();
    co_await animation.WaitForEvent(DescriptionEvent);
    ShowDescription();
    co_await animation;
    Sound::Play("UICommon/GachaEpicSFX");
    reward->ShowContent(true);
}

void UIChest::ShowDescription() {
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

void UIChest::IntroduceHero() {
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, NotifyHeroRevealEnded);
}

void UIChest::OpenChests(ChestType type, std::vector<LootData> rewards) {
    constexpr int noFurtherCopies = 0;
    if (rewards.size() == 1) OpenChestWithReward(type, rewards.front(), noFurtherCopies);
    else Run(batch, PlayChestOpenings(type, std::move(rewards)));
}

Routine UIChest::PlayChestOpenings(ChestType type, std::vector<LootData> rewards) {
    for (size_t i = 0; i < rewards.size(); i++) {
        OpenChestWithReward(type, rewards[i], CountLaterCopies(rewards, i));
        AccelerateOpeningOfCommonReward();
        co_await Until([this] { return IsDone() && !IsIntroducingHero(); });
        co_await WaitUntilRewardIsSeen();
    }
    Hide();
    Rewards::Show(rewards);
}

void UIChest::AccelerateOpeningOfCommonReward() {
    constexpr float fastSpeed = 1.5f;
    const bool isCommonReward = rarity < RarityEquipment::Epic;
    if (isCommonReward) sg->TimeScale = fastSpeed;
}

bool UIChest::IsIntroducingHero() const { return heroId && GetPanel<UINewHero>().IsActive(); }

// Waits for a moment, or until the player continues with the next chest.
Routine UIChest::WaitUntilRewardIsSeen() {
    constexpr float maxDuration = .6f;  // seconds
    for (float elapsed = 0; elapsed < maxDuration && !hasPlayerContinued; elapsed += Time::Step) co_await NextStep();
}

void UIChest::Continue() {
    if (batch.IsRunning()) hasPlayerContinued = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView);
