// The light of a chest while it opens. It starts in the color of common gear, and changes step by step to the color of
// the content's rarity. The chest's animation contains an event for each change.
#include "content/Constant.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "ui/shop/chests/UIChest.h"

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
}  // namespace

void UIChest::SetLightColorForRarity(RarityEquipment newRarity) {
    lightRarity = newRarity;
    aura->Tint = GetLightColor(lightRarity);
    glow->Tint = GetLightColor(lightRarity);
}

void UIChest::HideEffects() {
    for (Object* effect : {&burst->Owner(), &rising->Owner(), beam, gathering, flash}) effect->SetActive(false);
    SetLightColorForRarity(RarityEquipment::Common);
}

void UIChest::OnEvent(const std::string& animationEvent) {
    if (animationEvent == LightChangesEvent) ChangeLightToNextRarity();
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
    Object& chest = ChestFigure().Owner();
    Pulse(chest, chestGrowth);
    Pulse(aura->Owner(), auraGrowth, auraDuration);
}
