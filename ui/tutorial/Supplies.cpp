#include "ui/tutorial/Supplies.h"

#include "content/progression/Upgrade.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"

namespace {
void TopUp(const CurrencyData& price) {
    if (Save::User.HasCurrency(price)) return;
    Save::User.IncreaseCurrency(price.Type, price.Value - Save::User.Currency[price.Type]);
    Save::Changed();
}
}  // namespace

void Supplies::ForChest() {
    if (Save::Tutorial.Supply(Lesson::Chest)) TopUp({CurrencyType::GoldenKey, 1});
}

void Supplies::ForStar() {
    if (!Save::Tutorial.Supply(Lesson::Hero)) return;
    SkinSave* hero = Save::Skin.Find(Save::Hero.Skin);
    if (!hero || hero->Star >= Base::UpgradeHero.size()) return;
    TopUp(hero->StarPrice());
    while (hero->Current < hero->StarCopies()) hero->Open();
    Save::Changed();
}

bool Supplies::CanRaiseHero() {
    SkinSave* hero = Save::Skin.Find(Save::Hero.Skin);
    if (!hero || hero->IsHighest()) return false;
    return hero->NeedsStar() ? hero->CanUpgradeStar() : Save::User.HasCurrency(hero->LevelPrice());
}
