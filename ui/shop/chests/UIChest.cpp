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
// Returns the next color of the light behind an opening chest.
RarityEquipment GetNextLight(RarityEquipment light) {
    using enum RarityEquipment;
    static const std::map<RarityEquipment, RarityEquipment> next = {
        {Common, Uncommon}, {Uncommon, Rare}, {Rare, Epic}, {Epic, Ancient}, {Ancient, Legendary}};
    return next.at(light);
}

Color GetLightColor(RarityEquipment light) {
    Color color;
    const bool isColored = light != RarityEquipment::Common;
    if (isColored) FromText(Constant::RarityToHexColor.at(light), color);
    return color;
}

const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}

void NotifyHeroRevealStarted() { On::OpenChestSCoroutine.Post(true); }
void NotifyHeroRevealEnded() { On::OpenChestSCoroutine.Post(false); }
}  // namespace

void UIChest::OnWake() { sg->EventReached.Connect(*this, &UIChest::OnEvent); }

void UIChest::ShowClosedChest(ChestType type) {
    chestType = type;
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
    SetLight(RarityEquipment::Common);
}

void UIChest::Show(ChestType type, const EquipmentSave& equipment) {
    heroId.reset();
    rarity = equipment.Rarity;
    ShowClosedChest(type);
    reward->Set(equipment.Id);
}

void UIChest::ShowBannerS(ChestType type, const LootData& drawnReward, int remainingCopies) {
    if (auto* equipment = std::get_if<EquipmentDataSuper>(&drawnReward.Data)) {
        Show(type, Save::Equipment.Dictionary.at(equipment->IdInSave));
    } else if (drawnReward.AsCurrency()) {
        ShowChestWithKey(type, drawnReward);
    } else {
        ShowChestWithHero(type, int(drawnReward.GetIdOrAmount()), remainingCopies);
    }
    Open();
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
    if (animationEvent == "rise") RaiseLight();
}

// Changes the light to the color of the next rarity.
void UIChest::RaiseLight() {
    SetLight(GetNextLight(light));
    const std::string lightName = GetEnumName(light);
    Sound::Play("Chest/" + lightName);
    rising->particles = Effect::Find("Rise/" + lightName);
    rising->Owner().SetActive(false);  // restarts the particles
    rising->Owner().SetActive(true);
    constexpr float chestGrowth = .18f, auraGrowth = .5f;  // fractions of the normal size
    constexpr float auraDuration = .5f;                    // seconds
    Pulse(sg->Owner(), chestGrowth);
    Pulse(aura->Owner(), auraGrowth, auraDuration);
}

void UIChest::SetLight(RarityEquipment newLight) {
    light = newLight;
    aura->Tint = GetLightColor(light);
    glow->Tint = GetLightColor(light);
}

Routine UIChest::PlayOpening() {
    Sound::Play("Open-Chest");
    if (heroId) Sound::Play("UICommon/GachaPhase1SFX");
    const AnimationPlayback animation = sg->Play(heroId ? "Hero_Atk" : GetEnumName(rarity) + "_Atk");
    co_await animation.WaitForEvent("text_Card");
    OpenLid();
    if (heroId) IntroduceHero();
    else reward->ShowContent(true);
    co_await animation.WaitForEvent("text");
    Sound::Play(GetFanfare(rarity));
    reward->ShowDesc(true);
    co_await animation;
    if (heroId) Sound::Play("UICommon/GachaEpicSFX");
    reward->ShowContent(true);
    objContinue->SetActive(true);
    sg->PlayLooping("Idle");
    On::OpenChestAnimate.Post(chestType);
}

void UIChest::OpenLid() {
    gathering->SetActive(false);
    burst->particles = Effect::Find("Find/" + GetEnumName(light));
    burst->Owner().SetActive(true);
    beam->SetActive(true);
    flash->SetActive(light >= RarityEquipment::Epic);
    sg->SetSkin(Constant::ChestToSkin.at(chestType) + "Open");
}

// Introduces the hero on a separate panel before the card is shown.
void UIChest::IntroduceHero() {
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, NotifyHeroRevealEnded);
}

void UIChest::OpenChests(ChestType type, std::vector<LootData> rewards) {
    if (rewards.size() == 1) ShowBannerS(type, rewards.front());
    else Run(batch, PlayChestOpenings(type, std::move(rewards)));
}

Routine UIChest::PlayChestOpenings(ChestType type, std::vector<LootData> rewards) {
    constexpr float fastSpeed = 1.5f;  // for results below epic rarity
    for (auto result = rewards.begin(); result != rewards.end(); ++result) {
        const auto nextResult = result + 1;
        const int remainingCopies = int(std::count(nextResult, rewards.end(), *result));
        isResultSkipped = false;
        ShowBannerS(type, *result, remainingCopies);
        if (rarity < RarityEquipment::Epic) sg->TimeScale = fastSpeed;
        co_await Until([this] { return IsDone() && !IsIntroducingHero(); });
        co_await WaitUntilResultIsSeen();
    }
    Hide();
    Rewards::Show(rewards);
}

bool UIChest::IsIntroducingHero() const { return heroId && GetPanel<UINewHero>().IsActive(); }

// Waits for a moment, or until the player continues with the next chest.
Routine UIChest::WaitUntilResultIsSeen() {
    constexpr float maxDuration = .6f;  // seconds
    for (float elapsed = 0; elapsed < maxDuration && !isResultSkipped; elapsed += Time::Step) co_await NextStep();
}

void UIChest::Continue() {
    if (batch.IsRunning()) isResultSkipped = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView);
