// The heroes that the player owns, with their levels and stars. In stored data, an owned hero is called a skin.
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

bool SkinSave::NeedsMoreCopies(int copiesNotYetGranted) const {
    int requiredCopies = 0;
    for (int star = Star; star < Base::UpgradeHero.size(); star++) requiredCopies += Base::UpgradeHero[star].Fragment;
    return Current + copiesNotYetGranted < requiredCopies;
}

bool SkinSave::CanUpgradeLevel() const {
    return !NeedsStarForNextLevel() && !IsMaxLevel() && Save::User.HasCurrency(GetLevelUpPrice());
}

bool SkinSave::CanUpgradeStar() const {
    const bool hasAllStars = Star >= Base::UpgradeHero.size();
    return !hasAllStars && Current >= GetCopiesForNextStar() && Save::User.HasCurrency(GetStarUpgradePrice());
}

void SkinSave::AddStar() {
    Current -= GetCopiesForNextStar();
    Star++;
    CountLevelUp = 0;
}

void SkinSave::MarkAsSeen() {
    IsNew = false;
    On::OldSkin.Post(Id);
}

void SkinSave::Fix() {
    if (Count == 0) Count = Current = 1;  // owning a hero takes one copy
    Star = std::max(Star, 0);
    Level = std::clamp(Level, 0, Base::HeroUpgradeCurrency.size());
}

SkinSave& SkinsSave::AddHero(int heroId) {
    SkinSave& ownedHero = Dictionary[heroId];
    ownedHero.Id = heroId;
    ownedHero.Open();
    MissionManager::UpdateHeroCollectionMissions();
    On::OpenSkin.Post(heroId);
    return ownedHero;
}

SkinSave& SkinsSave::AddHeroForLaterSelection(int heroId) {
    const bool isNewHero = !FindHero(heroId);
    if (isNewHero) Newcomer = heroId;
    return AddHero(heroId);
}

void SkinsSave::SwitchFromStarterToNewHero() {
    if (Newcomer == NoNewcomer) return;
    constexpr int starterHero = 0;
    const int newHero = std::exchange(Newcomer, NoNewcomer);
    const bool usesStarterWithoutUpgrades =
        Save::Hero.Skin == starterHero && Dictionary[starterHero].Level == 0;  // `Skin` is the selected hero
    if (!usesStarterWithoutUpgrades) return;
    Save::Hero.SetSkin(newHero);
    Save::Hero.Save();
}

SkinSave* SkinsSave::FindHero(int heroId) { return FindValue(Dictionary, heroId); }

std::vector<int> SkinsSave::GetOwnedHeroIds() const { return GetKeysFoundInTable(Dictionary, Base::Hero); }

void SkinsSave::Fix() {
    for (auto& [id, ownedHero] : Dictionary) ownedHero.Fix();
}
