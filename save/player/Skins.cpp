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
    int needed = 0;
    for (int star = Star; star < Base::UpgradeHero.size(); star++) needed += Base::UpgradeHero[star].Fragment;
    return Current + pendingCopies < needed;
}

bool SkinSave::CanUpgradeLevel() const {
    return !NeedsStarForNextLevel() && !IsMaxLevel() && Save::User.HasCurrency(GetLevelUpPrice());
}

bool SkinSave::CanUpgradeStar() const {
    return Star < Base::UpgradeHero.size() && Current >= GetCopiesForNextStar() &&
           Save::User.HasCurrency(GetStarUpgradePrice());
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
    if (Count == 0) Count = Current = 1;
    Star = std::max(Star, 0);
    Level = std::clamp(Level, 0, Base::HeroUpgradeCurrency.size());
}

SkinSave& SkinsSave::Open(int heroId, bool keepSelection) {
    bool isNew = !FindHero(heroId);
    SkinSave& skin = Dictionary[heroId];
    skin.Id = heroId;
    skin.Open();
    MissionManager::UpdateHeroCollectionMissions();
    if (isNew && !keepSelection) Newcomer = heroId;
    On::OpenSkin.Post(heroId);
    return skin;
}

void SkinsSave::ReplaceUnupgradedStarterHero() {
    if (Newcomer == -1) return;
    int hero = std::exchange(Newcomer, -1);
    bool isFirstHeroWithoutUpgrades = Save::Hero.Skin == 0 && Dictionary[0].Level == 0;
    if (!isFirstHeroWithoutUpgrades) return;
    Save::Hero.SetSkin(hero);
    Save::Hero.Save();
}

SkinSave* SkinsSave::FindHero(int heroId) { return FindValue(Dictionary, heroId); }

std::vector<int> SkinsSave::GetOwnedHeroIds() const { return GetKnownKeys(Dictionary, Base::Hero); }

void SkinsSave::Fix() {
    for (auto& [id, skin] : Dictionary) skin.Fix();
}
