#include "ui/menu/UIUnlock.h"

#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "panels/SceneRoot.h"
#include "save/player/User.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// From then on, offers that help with what is new wait in the shop.
bool LeadsToShop() { return Save::User.GetNextZone() >= Constant::DirectionUnlock; }

std::vector<AbilityEntity> AbilitiesOf(int zone) {
    std::vector<AbilityEntity> abilities;
    std::ranges::copy_if(Base::Ability, std::back_inserter(abilities),
                         [zone](const AbilityEntity& ability) { return ability.Unlock == zone; });
    return abilities;
}
}  // namespace

void UINewAbilityItem::Set(const AbilityEntity& ability) {
    imgRarity->SetPicture("RarityAbility/" + NameOf(ability.Rarity));
    imgIcon->SetPicture(AbilityLook::GetIcon(ability));
    txtName->SetTerm(AbilityLook::GetNameKey(ability));
}

bool UIUnlock::HasUnseenZone() {
    int opened = Save::User.GetNextZone();
    return opened > 0 && !Save::User.CheckZoneUnlock(opened) && !AbilitiesOf(opened).empty();
}

void UIUnlock::Show() {
    int opened = Save::User.GetNextZone();
    Save::User.UnlockedZone(opened);
    Save::MarkChanged();
    txtName->SetText(std::to_string(opened + 1) + ". " + Tr("Zone_Name/" + std::to_string(opened)));
    zone->SetPicture("Zone/" + std::to_string(opened));
    boss->puppet = Figure::Find("Enemy/" + std::to_string(Base::Zone[opened].Boss()));
    FillRows(*ability, *itemPrb, AbilitiesOf(opened),
             [](UINewAbilityItem& item, const AbilityEntity& a) { item.Set(a); });
    if (LeadsToShop()) btnOk->SetTerm("To the shop");
    UIBackableView::Show();
}

void UIUnlock::Hide() {
    UIBackableView::Hide();
    if (LeadsToShop()) GetPanel<UIFixMenu>().GoToShop(ShopStatus::Offer);
}

COMPONENT(UINewAbilityItem)
COMPONENT(UIUnlock, UIBackableView)
