#include "ui/tutorial/Supplies.h"

#include "content/progression/Upgrade.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

namespace {
void TopUp(const CurrencyData& price) {
    if (Save::User.HasCurrency(price)) return;
    Save::User.IncreaseCurrency(price.Type, price.Value - Save::User.Currency[price.Type]);
    Save::User.Save();
}
}  // namespace

void Supplies::ForChest() { TopUp({CurrencyType::GoldenKey, 1}); }

void Supplies::ForStar() {
    SkinSave* hero = Save::Skin.Find(Save::Hero.Skin);
    if (!hero || hero->Star >= Base::UpgradeHero.size()) return;
    TopUp(hero->StarPrice());
    while (hero->Current < hero->StarCopies()) hero->Open();
    Save::Skin.Save();
}
