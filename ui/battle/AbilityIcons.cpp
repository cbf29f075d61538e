#include "ui/battle/AbilityIcons.h"

#include "battle/BattleRules.h"
#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "engine/screen/Box.h"
#include "engine/screen/Fill.h"
#include "ui/battle/AbilityLook.h"

COMPONENT(StarIconImage)
COMPONENT(UltimateStarsAbility)
COMPONENT(SupportUltimateAbilityHUD)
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

void UltimateStarsAbility::Set(int level, int max, bool hint) {
    auto stars = Owner().AllBelow<StarIconImage>();
    bool isEndless = max > int(stars.size());
    for (int i = 0; i < int(stars.size()); i++) {
        stars[size_t(i)]->Owner().SetActive(!isEndless && i < max);
        if (i == level && hint) stars[size_t(i)]->SetImageHint();
        else stars[size_t(i)]->SetImage(i < level);
    }
}

void SupportUltimateAbilityHUD::Show(const std::vector<const AbilityEntity*>& lifted) {
    Owner().SetActive(!lifted.empty());
    Fill(Owner(), *supremeItemPrefab, lifted,
         [](Image& icon, const AbilityEntity* a) { icon.Set(AbilityLook::Icon(*a)); });
}

void UltimateAbilityManager::Show() {
    Show(*attackHud, AbilityStyle::Attack);
    Show(*defenseHud, AbilityStyle::Defense);
}

void UltimateAbilityManager::Show(Object& row, AbilityStyle style) {
    auto learnt = Cards::Learnt(style);
    size_t slot = 0;
    for (auto& child : row.Children()) {
        auto* icon = child->Find("imgIcon");
        if (!icon) continue;
        bool isTaken = slot < learnt.size();
        icon->SetActive(isTaken);
        if (!isTaken) continue;
        const AbilityEntity& a = *learnt[slot++];
        bool isUltimate = EvolutionsOf(a.Index)[AbilityModel::Ultimate];
        icon->Get<Image>()->Set(isUltimate ? AbilityLook::UltimateIcon(a, Cards::GivenUpFor(a)) : AbilityLook::Icon(a));
    }
}
