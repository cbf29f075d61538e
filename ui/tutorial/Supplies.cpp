/*
 * Tops up the player's balance to the price of a lesson's purchase, and adds nothing if the
 * balance already covers it.
 */
#include "ui/tutorial/Supplies.h"

#include "content/progression/Upgrade.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"

namespace {
void GrantMissingAmount(const CurrencyData& price) {
    if (Save::User.HasCurrency(price)) return;
    // Grants only the difference: with a price of 500 and a balance of 320, it adds 180.
    Save::User.IncreaseCurrency(price.Type, price.Value - Save::User.Currency[price.Type]);
    Save::MarkChanged();
}
}  // namespace

void Supplies::GrantRoyalChestKey() {
    if (Save::Tutorial.MarkAsSupplied(Lesson::Chest)) GrantMissingAmount({CurrencyType::GoldenKey, 1});
}

void Supplies::GrantNextStarPrice() {
    if (!Save::Tutorial.MarkAsSupplied(Lesson::Hero)) return;
    SkinSave* hero = Save::Skin.Find(Save::Hero.Skin);
    if (!hero || hero->Star >= Base::UpgradeHero.size()) return;
    GrantMissingAmount(hero->GetStarPrice());
    while (hero->Current < hero->GetCopiesForNextStar()) hero->Open();
    // Needed for the copies, because GrantMissingAmount() marks a change only when it adds
    // currency.
    Save::MarkChanged();
}

bool Supplies::CanUpgradeHero() {
    SkinSave* hero = Save::Skin.Find(Save::Hero.Skin);
    if (!hero || hero->IsMaxLevel()) return false;
    return hero->NeedsStar() ? hero->CanUpgradeStar() : Save::User.HasCurrency(hero->GetLevelPrice());
}
