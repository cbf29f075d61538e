// The animation in which a chest opens and reveals its content. `rarity` is the rarity of the content. `lightRarity` is
// the color of the chest's light, which approaches that rarity step by step, see LightOfChest.cpp.
#include "content/Constant.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UINewHero.h"

namespace {
// The names of these sounds mean "open a green item", "open a blue item" and "open a purple item".
const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}

// Events of the opening animation.
constexpr const char *LidOpensEvent = "text_Card", *DescriptionEvent = "text";
}  // namespace

void UIChest::Open() {
    objOpen->SetActive(false);
    gathering->SetActive(true);
    Run(openingAnimation, PlayOpening());
}

// A hero is first introduced on a separate panel, so the card with the hero appears only at the end.
Routine UIChest::PlayOpening() {
    const bool hasHero = heroId.has_value();
    Sound::Play("Open-Chest");
    if (hasHero) Sound::Play("UICommon/GachaPhase1SFX");
    const AnimationPlayback animation = PlayChestAnimation((hasHero ? "Hero" : GetEnumName(rarity)) + "_Atk");

    co_await animation.WaitForEvent(LidOpensEvent);
    OpenLid();
    if (hasHero) OpenNewHeroPanel();
    else ShowRewardCard();

    co_await animation.WaitForEvent(DescriptionEvent);
    ShowRewardDescription();

    co_await animation;
    if (hasHero) {
        Sound::Play("UICommon/GachaEpicSFX");
        ShowRewardCard();
    }
    objContinue->SetActive(true);
    ChestFigure().PlayLooping("Idle");
    On::OpenChestAnimate.Post(chestType);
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
    Sound::Play(GetFanfare(rarity));
    reward->ShowDesc(true);
}

void UIChest::OpenNewHeroPanel() {
    On::NewHero.Post(*heroId);
    GetPanel<UINewHero>().Show(*heroId, isNew, /*onClosed=*/[] { NotifyHeroReveal(false); });
}
