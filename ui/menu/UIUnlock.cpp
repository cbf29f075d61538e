/*
 * Announces the zone that the player reached last, with its boss and the abilities that it adds.
 * HasNewZoneToAnnounce() tells callers whether there is a reason to open the panel, Show() records
 * the zone as unlocked and fills the panel, and Hide() may lead on to the shop.
 */
#include "ui/menu/UIUnlock.h"

#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "panels/SceneRoot.h"
#include "save/player/User.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// Whether the shop opens after the player has closed UIUnlock. This does not happen in the first zones.
bool ShouldOpenShop() { return Save::User.GetNextZone() >= Constant::DirectionUnlock; }

std::vector<AbilityEntity> GetNewAbilities(int zone) {
    std::vector<AbilityEntity> abilities;
    std::ranges::copy_if(Base::Ability, std::back_inserter(abilities),
                         [zone](const AbilityEntity& ability) { return ability.Unlock == zone; });
    return abilities;
}
}  // namespace

void UINewAbilityItem::Set(const AbilityEntity& shownAbility) {
    imgRarity->SetPicture("RarityAbility/" + GetEnumName(shownAbility.Rarity));
    imgIcon->SetPicture(AbilityDisplay::GetIconName(shownAbility));
    txtName->SetTerm(AbilityDisplay::GetNameTranslationKey(shownAbility));
}

// The first zone, with ID 0, is never announced, and neither is a zone that adds no abilities.
bool UIUnlock::HasNewZoneToAnnounce() {
    int newZone = Save::User.GetNextZone();
    return newZone > 0 && !Save::User.CheckZoneUnlock(newZone) && !GetNewAbilities(newZone).empty();
}

void UIUnlock::Show() {
    const int newZone = Save::User.GetNextZone();
    Save::User.UnlockedZone(newZone);
    Save::MarkRecordsChanged();
    ShowZone(newZone);
    // Hide() tests the same condition, so this label appears when closing really leads to the
    // shop.
    if (ShouldOpenShop()) btnOk->SetTerm("To the shop");
    UIBackableView::Show();
}

void UIUnlock::ShowZone(int zoneId) {
    // Zone 4 is displayed as number 5, but its name is looked up under "Zone_Name/4".
    txtName->SetText(std::to_string(zoneId + 1) + ". " + Tr("Zone_Name/" + std::to_string(zoneId)));
    zone->SetPicture("Zone/" + std::to_string(zoneId));
    boss->puppet = Figure::Find("Enemy/" + std::to_string(Base::Zone[zoneId].GetBossId()));
    auto showAbility = [](UINewAbilityItem& item, const AbilityEntity& newAbility) { item.Set(newAbility); };
    FillRows(*ability, *itemPrb, GetNewAbilities(zoneId), showAbility);
}

void UIUnlock::Hide() {
    UIBackableView::Hide();
    if (ShouldOpenShop()) GetPanel<UIFixMenu>().GoToShop(ShopStatus::Offer);
}

COMPONENT(UINewAbilityItem);
COMPONENT(UIUnlock, UIBackableView);
