// How the player upgrades the selected hero on the hero page. Levels cost coins. After every ten levels, the hero needs
// a star, which also costs copies of the hero. So there are two buttons, and the page shows the one for the next
// upgrade.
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
}  // namespace

const Object& HeroPage::GetUpgradeButton() const {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return *btnMax;
    return hero.NeedsStarForNextLevel() ? StarButton() : LevelButton();
}

void HeroPage::ShowUpgradePrice() {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return;
    if (hero.NeedsStarForNextLevel()) ShowStarPrice(hero);
    else ShowLevelPrice(hero);
}

void HeroPage::ShowStarPrice(const SkinSave& heroSave) {
    ShowPrice(StarPrice(), *imgUpgrade, heroSave.GetStarUpgradePrice());
    SetButtonReady(StarButton(), StarButtonDot(), heroSave.CanUpgradeStar());
}

void HeroPage::ShowLevelPrice(const SkinSave& heroSave) {
    const CurrencyData price = heroSave.GetLevelUpPrice();
    LevelPrice().SetText(MathExtension::Show(double(price.Value)));
    SetButtonReady(LevelButton(), LevelButtonDot(), Save::User.HasCurrency(price));
}

// Counts and saves an upgrade, and shows how much power the player has gained.
void HeroPage::CompleteUpgrade() {
    const uint64_t previousPower = Save::Hero.Power;  // still without the upgrade, until the last line updates it
    Save::General.UpHero();                           // counts the upgrade for the statistics
    MissionManager::ReportHeroUpgraded();
    Save::MarkRecordsChanged();
    SaveGameAndPlayUpgradeEffects(previousPower);
}

void HeroPage::BuyLevel() {
    constexpr const char* starNeededTextKey = "You need upgrade star to update new level";
    SkinSave& hero = GetDisplayedHeroSave();
    const bool isPaid = Pay(hero.GetLevelUpPrice());
    if (!isPaid) return;
    hero.UpgradeLevel();
    CompleteUpgrade();
    Pulse(txtHp->Owner());
    Pulse(txtDmg->Owner());
    if (hero.NeedsStarForNextLevel()) ShowNotice(starNeededTextKey);
}

void HeroPage::BuyStar() {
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
    On::UpSkin.Post(displayedId);  // the tutorial refunds the first star, which is a present
}

void HeroPage::PulseStar(int starIndex) {
    constexpr float iconGrowth = .8f, rowGrowth = .1f;  // fractions of the normal size
    constexpr float duration = .6f;                     // seconds
    Pulse(*StarIcons().Children()[starIndex], iconGrowth, duration);
    Pulse(*StarList().Children()[starIndex], rowGrowth, duration);
}
