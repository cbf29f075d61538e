#include "save/player/Skins.h"

#include "content/battle/Hero.h"
#include "content/progression/Upgrade.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

SkinsSave Save::Skin;

bool SkinSave::NeedsStarForNextLevel() const {
    return CountLevelUp >= LevelsPerStar && Star < Base::UpgradeHero.size();
}
bool SkinSave::IsMaxLevel() const { return Level >= Base::HeroUpgradeCurrency.size(); }

CurrencyData SkinSave::GetLevelUpPrice() const {
    return {CurrencyType::Coin, uint64_t(Base::HeroUpgradeCurrency[Level].Value)};
}
CurrencyData SkinSave::GetStarUpgradePrice() const { return Base::UpgradeHero[Star].Currency; }
int SkinSave::GetCopiesForNextStar() const {
    return Star < Base::UpgradeHero.size() ? Base::UpgradeHero[Star].Fragment : 0;
}

bool SkinSave::NeedsMoreCopies(int pendingCopies) const {
    int requiredCopies = 0;
    for (int star = Star; star < Base::UpgradeHero.size(); star++) requiredCopies += Base::UpgradeHero[star].Fragment;
    return Current + pendingCopies < requiredCopies;
}

bool SkinSave::CanUpgradeLevel() const {
    return !NeedsStarForNextLevel() && !IsMaxLevel() && Save::User.HasCurrency(GetLevelUpPrice());
}

bool SkinSave::CanUpgradeStar() const {
    const bool hasAllStars = Star >= Base::UpgradeHero.size();
    return !hasAllStars && Current >= GetCopiesForNextStar() && Save::User.HasCurrency(GetStarUpgradePrice());
}

void SkinSave::Upgrade() {
    Current -= GetCopiesForNextStar();
    Star++;
    CountLevelUp = 0;
}

void SkinSave::Old() {
    IsNew = false;
    On::OldSkin.Post(Id);
}

void SkinSave::Fix() {
    const bool hasNoCopy = Count == 0;
    if (hasNoCopy) Count = Current = 1;
    Star = std::max(Star, 0);
    Level = std::clamp(Level, 0, Base::HeroUpgradeCurrency.size());
}

SkinSave& SkinsSave::Open(int heroId, bool keepSelection) {
    const bool isNewHero = !FindHero(heroId);
    SkinSave& ownedHero = Dictionary[heroId];
    ownedHero.Id = heroId;
    ownedHero.Open();
    MissionManager::UpdateHeroCollectionMissions();
    if (isNewHero && !keepSelection) Newcomer = heroId;
    On::OpenSkin.Post(heroId);
    return ownedHero;
}

void SkinsSave::ReplaceUnupgradedStarterHero() {
    if (Newcomer == NoNewcomer) return;
    const int newHeroId = Newcomer;
    Newcomer = NoNewcomer;
    constexpr int starterHeroId = 0;
    const bool usesUnupgradedStarter = Save::Hero.Skin == starterHeroId && Dictionary[starterHeroId].Level == 0;
    if (!usesUnupgradedStarter) return;
    Save::Hero.SetSkin(newHeroId);
    Save::Hero.Save();
}

SkinSave* SkinsSave::FindHero(int heroId) { return FindValue(Dictionary, heroId); }

std::vector<int> SkinsSave::GetOwnedHeroIds() const { return GetKnownKeys(Dictionary, Base::Hero); }

void SkinsSave::Fix() {
    for (auto& [id, ownedHero] : Dictionary) ownedHero.Fix();
}
