// The levels and stars of a hero that the player owns. After every ten levels, the hero needs another star, which costs
// copies of the hero.
#include "content/progression/Upgrade.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

bool SkinSave::NeedsStarForNextLevel() const {
    return LevelsSinceStar() >= LevelsPerStar && Star < Base::UpgradeHero.size();
}

bool SkinSave::IsMaxLevel() const { return Level >= Base::HeroUpgradeCurrency.size(); }

CurrencyData SkinSave::GetLevelUpPrice() const {
    return {CurrencyType::Coin, uint64_t(Base::HeroUpgradeCurrency[Level].Value)};
}

CurrencyData SkinSave::GetStarUpgradePrice() const { return Base::UpgradeHero[Star].Currency; }

int SkinSave::GetCopiesForNextStar() const {
    return Star < Base::UpgradeHero.size() ? Base::UpgradeHero[Star].Fragment : 0;
}

bool SkinSave::NeedsMoreCopies(int copiesNotYetGranted) const {
    int requiredCopies = 0;
    for (int star = Star; star < Base::UpgradeHero.size(); star++) requiredCopies += Base::UpgradeHero[star].Fragment;
    return UnusedCopies() + copiesNotYetGranted < requiredCopies;
}

bool SkinSave::CanUpgradeLevel() const {
    return !NeedsStarForNextLevel() && !IsMaxLevel() && Save::User.HasCurrency(GetLevelUpPrice());
}

bool SkinSave::CanUpgradeStar() const {
    const bool hasAllStars = Star >= Base::UpgradeHero.size();
    return !hasAllStars && UnusedCopies() >= GetCopiesForNextStar() && Save::User.HasCurrency(GetStarUpgradePrice());
}

void SkinSave::AddStar() {
    Current -= GetCopiesForNextStar();  // the copies that UnusedCopies() returns
    Star++;
    CountLevelUp = 0;  // see LevelsSinceStar()
}

void SkinSave::MarkAsSeen() {
    IsNew = false;
    On::OldSkin.Post(Id);
}

void SkinSave::RepairNumbers() {
    const bool hasLostCopies = Count == 0;  // a player who owns the hero has received at least one copy
    if (hasLostCopies) Count = Current = 1;
    Star = std::max(Star, 0);
    Level = std::clamp(Level, 0, Base::HeroUpgradeCurrency.size());
}
