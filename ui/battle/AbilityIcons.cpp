#include "ui/battle/AbilityIcons.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "engine/screen/Box.h"
#include "engine/screen/Fill.h"
#include "save/Search.h"
#include "ui/battle/AbilityLook.h"

COMPONENT(StarIconImage)
COMPONENT(UltimateStarsAbility)
COMPONENT(SupportUltimateAbilityHUD)
COMPONENT(UltimateAbilityItemHUD)
COMPONENT(UltimateAbilityManager)

void StarIconImage::SetImage(bool active) {
    blinking.Stop();
    iconStarActive->Get<Box>()->Alpha = 1;
    iconStarActive->SetActive(active);
    iconStarInActive->SetActive(!active);
}

void StarIconImage::SetImageHint() {
    SetImage(true);
    iconStarInActive->SetActive(true);
    blinking = Animate(*iconStarActive, {.Seconds = .5f, .RealTime = true, .Times = 0, .BackAndForth = true},
                       [box = iconStarActive->Get<Box>()](float part) { box->Alpha = 1 - .8f * part; });
}

void UltimateStarsAbility::Set(int level, int max, bool hint, bool isUltimate) {
    starsSupremeObject->SetActive(isUltimate);
    auto stars = Owner().AllBelow<StarIconImage>();
    bool isShown = !isUltimate && max <= int(stars.size());
    for (int i = 0; i < int(stars.size()); i++) {
        stars[size_t(i)]->Owner().SetActive(isShown && i < max);
        if (i == level && hint) stars[size_t(i)]->SetImageHint();
        else stars[size_t(i)]->SetImage(i < level);
    }
}

void SupportUltimateAbilityHUD::Show(const std::vector<const AbilityEntity*>& lifted) {
    Owner().SetActive(!lifted.empty());
    Fill(*supremeContent, *supremeItemPrefab, lifted,
         [](Image& icon, const AbilityEntity* a) { icon.Set(AbilityLook::Icon(*a)); });
}

void UltimateAbilityItemHUD::Set(const AbilityEntity* ability) {
    abilityIconImg->Owner().SetActive(ability);
    if (!ability) return;
    bool isUltimate = EvolutionsOf(ability->Index)[Ultimate];
    abilityIconImg->Set(isUltimate ? AbilityLook::UltimateIcon(*ability, Cards::GivenUpFor(*ability))
                                   : AbilityLook::Icon(*ability));
}

void UltimateAbilityManager::Show() {
    Show(*attackHud, attacks, AbilityStyle::Attack);
    Show(*defenseHud, others, AbilityStyle::Defense);
}

void UltimateAbilityManager::Show(Object& hud, Row& row, AbilityStyle style) {
    Row learnt = Cards::Learnt(style);
    std::erase_if(row, [&](auto* a) { return !Holds(learnt, a); });
    for (auto* a : learnt) AddOnce(row, a);

    size_t next = 0;
    for (auto* slot : hud.AllBelow<UltimateAbilityItemHUD>()) slot->Set(next < row.size() ? row[next++] : nullptr);
}
