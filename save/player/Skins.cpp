#include "save/player/Skins.h"

#include "content/battle/Hero.h"
#include "content/progression/Upgrade.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

SkinsSave Save::Skin;

bool SkinSave::NeedsStar() const { return CountLevelUp >= LevelsPerStar && Star < Base::UpgradeHero.size(); }
bool SkinSave::IsHighest() const { return Level >= Base::HeroUpgradeCurrency.size(); }

CurrencyData SkinSave::LevelPrice() const {
    return {CurrencyType::Coin, uint64_t(Base::HeroUpgradeCurrency[Level].Value)};
}
CurrencyData SkinSave::StarPrice() const { return Base::UpgradeHero[Star].Currency; }
int SkinSave::StarCopies() const { return Star < Base::UpgradeHero.size() ? Base::UpgradeHero[Star].Fragment : 0; }

bool SkinSave::NeedsCopies(int coming) const {
    int needed = 0;
    for (int star = Star; star < Base::UpgradeHero.size(); star++) needed += Base::UpgradeHero[star].Fragment;
    return Current + coming < needed;
}

bool SkinSave::CanUpgradeLevel() const { return !NeedsStar() && !IsHighest() && Save::User.HasCurrency(LevelPrice()); }

bool SkinSave::CanUpgradeStar() const {
    return Star < Base::UpgradeHero.size() && Current >= StarCopies() && Save::User.HasCurrency(StarPrice());
}

void SkinSave::Upgrade() {
    Current -= StarCopies();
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

SkinSave& SkinsSave::Open(int id, bool active) {
    bool isNew = !Find(id);
    SkinSave& skin = Dictionary[id];
    skin.Id = id;
    skin.Open();
    MissionManager::CountHeroes();
    if (isNew && !active) Newcomer = id;
    On::OpenSkin.Post(id);
    return skin;
}

void SkinsSave::RelieveFirstHero() {
    if (Newcomer == -1) return;
    int hero = std::exchange(Newcomer, -1);
    bool isFirstUntrained = Save::Hero.Skin == 0 && Dictionary[0].Level == 0;
    if (!isFirstUntrained) return;
    Save::Hero.SetSkin(hero);
    Save::Hero.Save();
}

SkinSave* SkinsSave::Find(int id) { return FindKey(Dictionary, id); }

std::vector<int> SkinsSave::Owned() const { return KnownKeys(Dictionary, Base::Hero); }

void SkinsSave::Fix() {
    for (auto& [id, skin] : Dictionary) skin.Fix();
}
