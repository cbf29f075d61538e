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
constexpr float ResultDuration = .6f;  // seconds for which each result is visible in a batch
constexpr float BatchSpeed = 1.5f;     // speed of the animation in a batch for results below epic rarity

// Returns the next color of the light behind an opening chest.
RarityEquipment GetNextLight(RarityEquipment light) {
    using enum RarityEquipment;
    static const std::map<RarityEquipment, RarityEquipment> next = {
        {Common, Uncommon}, {Uncommon, Rare}, {Rare, Epic}, {Epic, Ancient}, {Ancient, Legendary}};
    return next.at(light);
}

const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}
}  // namespace

void UIChest::OnWake() { sg->EventReached.Connect(*this, &UIChest::OnEvent); }

void UIChest::ShowClosedChest(ChestType type) {
    chestType = type;
    opening.Kill();
    objContinue->SetActive(false);
    objOpen->SetActive(true);
    for (Object* effect : {&burst->Owner(), &rising->Owner(), beam, gathering, flash}) effect->SetActive(false);
    SetLightColor(RarityEquipment::Common);
    reward->ShowContent(false);
    reward->ShowDesc(false);
    if (!IsActive()) Show();
    sg->SetSkin(Constant::ChestToSkin.at(type));
    sg->TimeScale = 1;
    sg->PlayLooping("Idle");
}

void UIChest::Show(ChestType type, const EquipmentSave& equipment) {
    heroId.reset();
    rarity = equipment.Rarity;
    ShowClosedChest(type);
    reward->Set(equipment.Id);
}

void UIChest::ShowBannerS(ChestType type, const LootData& drawnReward, int remainingCopies) {
    if (auto* piece = std::get_if<EquipmentDataSuper>(&drawnReward.Data)) {
        Show(type, Save::Equipment.Dictionary.at(piece->IdInSave));
    } else if (drawnReward.AsCurrency()) {
        heroId.reset();
        rarity = RarityEquipment::Epic;
        ShowClosedChest(type);
        reward->ShowKeyReward(drawnReward);
    } else {
        heroId = int(drawnReward.GetIdOrAmount());
        rarity = RarityEquipment::Legendary;
        ShowClosedChest(type);
        isNew = Save::Skin.FindHero(*heroId)->Count - remainingCopies == 1;
        reward->SetHeroId(*heroId, isNew);
        On::OpenChestSCoroutine.Post(true);
    }
    Open();
}

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(opening, PlayOpening());
}

// Called for the events of the opening animation. Each "rise" event changes the light to the color of the next rarity.
void UIChest::OnEvent(const std::string& animationEvent) {
    if (animationEvent != "rise") return;
    SetLightColor(GetNextLight(light));
    Sound::Play("Chest/" + GetEnumName(light));
    rising->particles = Effect::Find("Rise/" + GetEnumName(light));
    rising->Owner().SetActive(false);  // restarts the particles
    rising->Owner().SetActive(true);
    Pulse(sg->Owner(), .18f);
    Pulse(aura->Owner(), .5f, .5f);
}

void UIChest::SetLightColor(RarityEquipment newLight) {
    light = newLight;
    Color lightColor;
    if (light != RarityEquipment::Common) FromText(Constant::RarityToHexColor.at(light), lightColor);
    aura->Tint = lightColor;
    glow->Tint = lightColor;
}

Routine UIChest::PlayOpening() {
    Sound::Play("Open-Chest");
    if (heroId) Sound::Play("UICommon/GachaPhase1SFX");
    auto animation = sg->Play(heroId ? "Hero_Atk" : GetEnumName(rarity) + "_Atk");
    co_await animation.WaitForEvent("text_Card");
    RevealReward();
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

// Opens the lid. If the chest contains a hero, introduces the hero on a separate panel before the card is shown.
void UIChest::RevealReward() {
    gathering->SetActive(false);
    burst->particles = Effect::Find("Find/" + GetEnumName(light));
    burst->Owner().SetActive(true);
    beam->SetActive(true);
    flash->SetActive(light >= RarityEquipment::Epic);
    sg->SetSkin(Constant::ChestToSkin.at(chestType) + "Open");
    if (!heroId) return reward->ShowContent(true);
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, [] { On::OpenChestSCoroutine.Post(false); });
}

void UIChest::OpenChests(ChestType type, std::vector<LootData> rewards) {
    if (rewards.size() == 1) return ShowBannerS(type, rewards.front());
    Run(batch, PlayChestOpenings(type, std::move(rewards)));
}

Routine UIChest::PlayChestOpenings(ChestType type, std::vector<LootData> rewards) {
    for (auto result = rewards.begin(); result != rewards.end(); ++result) {
        isResultSkipped = false;
        int remainingCopies = int(std::count(result + 1, rewards.end(), *result));
        ShowBannerS(type, *result, remainingCopies);
        if (rarity < RarityEquipment::Epic) sg->TimeScale = BatchSpeed;
        co_await Until([this] { return IsDone() && !(heroId && GetPanel<UINewHero>().IsActive()); });
        for (float elapsed = 0; elapsed < ResultDuration && !isResultSkipped; elapsed += Time::Step)
            co_await NextStep();
    }
    Hide();
    Rewards::Show(rewards);
}

void UIChest::Continue() {
    if (batch.IsRunning()) isResultSkipped = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView)
