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
// Whether closing the panel opens the shop.
bool OpensShop() { return Save::User.GetNextZone() >= Constant::DirectionUnlock; }

std::vector<AbilityEntity> GetNewAbilities(int zone) {
    std::vector<AbilityEntity> abilities;
    std::ranges::copy_if(Base::Ability, std::back_inserter(abilities),
                         [zone](const AbilityEntity& ability) { return ability.Unlock == zone; });
    return abilities;
}
}  // namespace

void UINewAbilityItem::Set(const AbilityEntity& ability) {
    imgRarity->SetPicture("RarityAbility/" + GetEnumName(ability.Rarity));
    imgIcon->SetPicture(AbilityDisplay::GetIconName(ability));
    txtName->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
}

bool UIUnlock::HasUnannouncedZone() {
    int newZone = Save::User.GetNextZone();
    return newZone > 0 && !Save::User.CheckZoneUnlock(newZone) && !GetNewAbilities(newZone).empty();
}

void UIUnlock::Show() {
    int newZone = Save::User.GetNextZone();
    Save::User.UnlockedZone(newZone);
    Save::MarkRecordsChanged();
    txtName->SetText(std::to_string(newZone + 1) + ". " + Tr("Zone_Name/" + std::to_string(newZone)));
    zone->SetPicture("Zone/" + std::to_string(newZone));
    boss->puppet = Figure::Find("Enemy/" + std::to_string(Base::Zone[newZone].GetBossId()));
    FillRows(*ability, *itemPrb, GetNewAbilities(newZone),
             [](UINewAbilityItem& item, const AbilityEntity& a) { item.Set(a); });
    if (OpensShop()) btnOk->SetTerm("To the shop");
    UIBackableView::Show();
}

void UIUnlock::Hide() {
    UIBackableView::Hide();
    if (OpensShop()) GetPanel<UIFixMenu>().GoToShop(ShopStatus::Offer);
}

COMPONENT(UINewAbilityItem)
COMPONENT(UIUnlock, UIBackableView)
