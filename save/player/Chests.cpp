#include "save/player/Chests.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"

ChestsSave Save::Chest;
SBannersSave Save::SBanner;
HeroChestSave Save::HeroChest;

void ChestSave::SetLastOpenTime(int64_t seconds) { LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(seconds)); }

ChestSave& ChestsSave::Get(ChestType type) {
    auto [chest, isNew] = Dictionary.try_emplace(type);
    if (isNew) {
        chest->second.Type = type;
        auto* row = Base::Chest.Find(type);
        chest->second.SetLastOpenTime(row ? row->TimeFree : 0);
    }
    return chest->second;
}

void SBannerSave::SetLastOpenTime(int64_t) { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

SBannerSave& SBannersSave::GetSBanner(int idHero) {
    if (Banner.Type == ChestType::None || Banner.idHero != idHero) {
        Banner = {};
        Banner.Type = ChestType::BannerS;
        Banner.idHero = idHero;
        Banner.SetLastOpenTime();
    }
    return Banner;
}

void HeroChestSave::SetLastOpenTime(int64_t seconds) {
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(seconds));
}
