/*
 * Supplies the chest and hero tutorials with what their purchases cost, and pays back the star
 * bought in the hero tutorial. The grants run at the start of a script and depend on a mark in the
 * saved game, which is set before the hero is looked up. So a missing hero or one without a
 * further star still uses up the grant.
 */
#include "ui/tutorial/TutorialSupplies.h"

#include "content/progression/Upgrade.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"

namespace {
void GrantMissingAmount(const CurrencyData& price) {
    if (Save::User.HasCurrency(price)) return;
    const uint64_t missingAmount = price.Value - Save::User.Currency[price.Type];
    Save::User.IncreaseCurrency(price.Type, missingAmount);
    Save::MarkRecordsChanged();
}
}  // namespace

void TutorialSupplies::GrantRoyalChestKey() {
    if (Save::Tutorial.TryMarkLessonItemsGranted(Lesson::Chest)) GrantMissingAmount({CurrencyType::GoldenKey, 1});
}

void TutorialSupplies::GrantMaterialsForHeroStar() {
    if (!Save::Tutorial.TryMarkLessonItemsGranted(Lesson::Hero)) return;
    SkinSave* hero = Save::Skin.FindHero(Save::Hero.SelectedHero());
    if (!hero || hero->Star >= Base::UpgradeHero.size()) return;
    GrantMissingAmount(hero->GetStarUpgradePrice());
    while (hero->Current < hero->GetCopiesForNextStar()) hero->Open();
    Save::MarkRecordsChanged();
}

void TutorialSupplies::RefundStar(int heroId) {
    const int newStar = Save::Skin.FindHero(heroId)->Star - 1;
    // `Star` already includes the new star, so going from 2 to 3 stars refunds the entry at index
    // 2.
    const CurrencyData& price = Base::UpgradeHero[newStar].Currency;
    Save::User.RefundCurrency(price.Type, price.Value);
    Save::MarkRecordsChanged();
}

bool TutorialSupplies::CanAffordHeroUpgrade() {
    SkinSave* hero = Save::Skin.FindHero(Save::Hero.SelectedHero());
    // RunHeroTutorial() then skips its hints, but still finishes the lesson.
    if (!hero || hero->IsMaxLevel()) return false;
    return hero->NeedsStarForNextLevel() ? hero->CanUpgradeStar() : Save::User.HasCurrency(hero->GetLevelUpPrice());
}
