// Upgrades of the selected hero. Levels cost coins. After every ten levels, the hero needs a star, which also costs
// copies of the hero. So there are two buttons, and the page shows the one for the next upgrade. This file is a part of
// the hero page, UISkin.
#include "content/battle/Hero.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "save/MissionManager.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/quests/Quest.h"
#include "ui/progression/heroes/UISkin.h"

namespace {
// Shows how many copies of the hero are missing for the next star, and where the next copy comes from.
void ShowMissingCopies(const SkinSave& ownedHero) {
    constexpr float readingTime = 4;  // seconds
    const std::string name = Tr("Hero_Name/" + std::to_string(ownedHero.Id));
    const int missingCopies = ownedHero.GetCopiesForNextStar() - ownedHero.UnusedCopies();
    const std::optional<int> questCount = Save::Quest.CountQuestsUntilReward({LootType::Hero, ownedHero.Id});
    const std::string text =
        questCount ? Tr("Copies/Quests", name, missingCopies, *questCount) : Tr("Copies/Chest", name, missingCopies);
    GetPanel<UIToast>().ShowRefusal(text, readingTime);
}

void ShowStarBonus(const StarData& star) { GetPanel<UIToast>().Show(UIStarItem::GetBonusText(star)); }

void CountUpgradeInMissionsAndStatistics() {
    MissionManager::ReportHeroUpgraded();
    Save::MarkRecordsChanged();
    Save::General.UpHero();
}
}  // namespace

Object* UISkin::GetUpgradeButton() const {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return btnMax;
    return hero.NeedsStarForNextLevel() ? StarButton() : LevelButton();
}

void UISkin::UpdateUpgradePrice() {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return;
    if (hero.NeedsStarForNextLevel()) ShowStarPrice(hero);
    else ShowLevelPrice(hero);
}

void UISkin::ShowStarPrice(const SkinSave& heroSave) {
    ShowPrice(*txtUpgrade, *imgUpgrade, heroSave.GetStarUpgradePrice());
    SetButtonReady(*StarButton(), *objNoti, heroSave.CanUpgradeStar());
}

void UISkin::ShowLevelPrice(const SkinSave& heroSave) {
    const CurrencyData price = heroSave.GetLevelUpPrice();
    txtUpgradeCurrency->SetText(MathExtension::Show(double(price.Value)));
    SetButtonReady(*LevelButton(), *objNotiUpgradeCoin, Save::User.HasCurrency(price));
}

void UISkin::CompleteUpgrade() {
    const uint64_t previousPower = Save::Hero.Power;  // not updated yet
    CountUpgradeInMissionsAndStatistics();
    SaveGameAndPlayUpgradeEffects(previousPower);
}

void UISkin::BuyLevel() {
    constexpr const char* starNeededTextKey = "You need upgrade star to update new level";
    SkinSave& hero = GetDisplayedHeroSave();
    const bool isPaid = Pay(hero.GetLevelUpPrice());
    if (!isPaid) return;
    hero.UpgradeLevel();
    CompleteUpgrade();
    Pulse(txtHp->Owner());
    Pulse(txtDmg->Owner());
    if (hero.NeedsStarForNextLevel()) ShowToast(starNeededTextKey);
}

void UISkin::BuyStar() {
    SkinSave& hero = GetDisplayedHeroSave();
    const bool hasEnoughCopies = hero.UnusedCopies() >= hero.GetCopiesForNextStar();
    if (!hasEnoughCopies) {
        ShowMissingCopies(hero);
        return;
    }
    const bool isPaid = Pay(hero.GetStarUpgradePrice());
    if (!isPaid) return;
    hero.AddStar();
    CompleteUpgrade();
    Sound::Play("Level Up");
    const int newStarIndex = hero.Star - 1;
    PulseStar(newStarIndex);
    ShowStarBonus(Base::Hero[displayedId].Stars[newStarIndex]);
    On::UpSkin.Post(displayedId);
}

void UISkin::PulseStar(int starIndex) {
    constexpr float iconGrowth = .8f, rowGrowth = .1f;  // fractions of the normal size
    constexpr float duration = .6f;                     // seconds
    Pulse(*uiUpgradeHeroStar->Children()[starIndex], iconGrowth, duration);
    Pulse(*starContent->Children()[starIndex], rowGrowth, duration);
}
