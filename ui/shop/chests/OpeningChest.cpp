// The animation in which a chest opens and reveals the prize. The light of the chest approaches the color of the
// prize's rarity step by step, see LightOfChest.cpp. The animation contains events, so that pictures and sounds appear
// at the right moment.
#include "content/Constant.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "ui/shop/chests/ChestSounds.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UINewHero.h"

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(openingAnimation, PlayOpening());
}

Routine UIChest::PlayOpening() {
    Sound::Play("Open-Chest");
    if (prize.HeroId) co_await RevealHero();
    else co_await RevealReward();
    objContinue->SetActive(true);
    ChestFigure().PlayLooping("Idle");
    On::OpenChestAnimate.Post(chestType);
}

// Reveals a piece of gear or a key.
Routine UIChest::RevealReward() {
    const AnimationPlayback animation = PlayChestAnimation(GetEnumName(prize.Rarity) + "_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    ShowRewardCard();
    co_await animation.WaitForEvent(DescriptionEvent);
    ShowRewardDescription();
    co_await animation;
}

// Introduces the hero on a separate panel. So the card with the hero appears only at the end.
Routine UIChest::RevealHero() {
    Sound::Play("UICommon/GachaPhase1SFX");
    const AnimationPlayback animation = PlayChestAnimation("Hero_Atk");
    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    On::NewHero.Post(*prize.HeroId);
    GetPanel<UINewHero>().Show(*prize.HeroId, prize.IsNewHero, /*onClosed=*/AnnounceEndOfHeroReveal);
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
    ChestFigure().SetSkin(Constant::ChestToSkin.at(chestType) + "Open");
}

void UIChest::ShowRewardDescription() {
    Sound::Play(GetFanfare(prize.Rarity));
    reward->ShowDesc(true);
}
