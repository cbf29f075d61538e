#include "save/player/Skins.h"

#include "content/battle/Hero.h"
#include "content/progression/Upgrade.h"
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
int SkinSave::StarCopies() const { return Base::UpgradeHero[std::min(Star, Base::UpgradeHero.size() - 1)].Fragment; }

bool SkinSave::CanUpgradeLevel() const { return !NeedsStar() && !IsHighest() && Save::User.HasCurrency(LevelPrice()); }

bool SkinSave::CanUpgradeStar() const {
    return Star < Base::UpgradeHero.size() && Current >= StarCopies() && Save::User.HasCurrency(StarPrice());
}

void SkinSave::Upgrade() {
    if (Star < Base::UpgradeHero.size()) Current -= StarCopies();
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

// The first hero is in use and has no level yet, so that nobody is lost with him.
static bool IsFirstHeroUntrained() { return Save::Hero.Skin == 0 && Save::Skin.Dictionary[0].Level == 0; }

SkinSave& SkinsSave::Open(int id, bool active) {
    bool isNew = !Find(id);
    SkinSave& skin = Dictionary[id];
    if (isNew) {
        skin.Id = id;
        if (!active && IsFirstHeroUntrained()) {
            Save::Hero.SetSkin(id);
            Save::Hero.Calculator();
            Save::Hero.Save();
        }
    }
    skin.Open();
    On::OpenSkin.Post(id);
    return skin;
}

SkinSave* SkinsSave::Find(int id) { return FindKey(Dictionary, id); }

void SkinsSave::Fix() {
    for (auto& [id, skin] : Dictionary) skin.Fix();
}
