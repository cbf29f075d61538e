// The animation in which a chest opens and reveals its content. LightOfChest.cpp contains the light that announces how
// rare the content is.
#include "content/Constant.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UINewHero.h"

namespace {
const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}

// Events of the opening animation.
constexpr const char *LidOpensEvent = "text_Card", *DescriptionEvent = "text";

void NotifyHeroRevealEnded() { On::OpenChestSCoroutine.Post(false); }
}  // namespace

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(openingAnimation, PlayOpening());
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

void UIChest::OpenLid() {
    gathering->SetActive(false);
    burst->particles = Effect::Find("Find/" + GetEnumName(lightRarity));
    burst->Owner().SetActive(true);
    beam->SetActive(true);
    flash->SetActive(lightRarity >= RarityEquipment::Epic);
    sg->SetSkin(Constant::ChestToSkin.at(chestType) + "Open");
}

void UIChest::ShowRewardDescription() {
    Sound::Play(GetFanfare(rarity));
    reward->ShowDesc(true);
}

void UIChest::OpenNewHeroPanel() {
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, NotifyHeroRevealEnded);
}
