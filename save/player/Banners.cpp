// How often the player has drawn on the banner of each hero. The banner shows one hero at a time, and heroes return.
#include "save/player/Banners.h"

#include "content/battle/Hero.h"
#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"

SBannersSave Save::SBanner;

void SBannerSave::SetLastOpenTime() { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

bool FromValue(const Value& value, SBannerSave& result) {
    result.ForEachField([&](const Field& field) {
        if (const Value* member = value.FindMember(field.Name)) field.SetValue(*member);
    });
    const bool isOldFormat = !value.FindMember("Draws");  // the first versions did not store `DrawsInPeriod`
    if (isOldFormat) result.DrawsInPeriod = result.GachaNumber;
    return value.AsMap() || value.IsNull();
}

Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.Type != ChestType::None)
        banner.ForEachField([&](const Field& field) { members.SetMember(field.Name, field.GetValue()); });
    return members;
}

namespace {
// Removes the banners of heroes whose time on the banner has ended. If the player has made draws on a banner, keeps it
// until the end of the new-hero event, because the last mission of this event grants the hero with the most draws.
void RemoveObsoleteBanners(std::vector<SBannerSave>& banners) {
    std::erase_if(banners, [](const SBannerSave& banner) {
        return UnbiasedTime::HasPassedOnTrustedClock(banner.LastOpenTime) && banner.DrawsInPeriod == 0;
    });
}
}  // namespace

void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.Type != ChestType::None && Banner.idHero != heroId;
    if (showsOtherHero) {
        Others.push_back(Banner);
        Banner = {};
    }
    RemoveObsoleteBanners(Others);
    const auto earlierBanner = std::ranges::find(Others, heroId, &SBannerSave::idHero);
    if (earlierBanner != Others.end()) {
        Banner = *earlierBanner;
        Others.erase(earlierBanner);
    }
    Banner.Type = ChestType::BannerS;
    Banner.idHero = heroId;
}

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    // If false, the remote configuration has only moved the end of the current period.
    const bool isNewPeriod = Banner.LastOpenTime <= Save::RemoteConfig.GetBannerPeriodStart();
    if (isNewPeriod && UnbiasedTime::HasPassedOnTrustedClock(Banner.LastOpenTime)) Banner.SetCount(0);
    Banner.SetLastOpenTime();
}

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<SBannerSave> allBanners = Others;
    allBanners.push_back(Banner);
    const SBannerSave* mostUsedBanner = nullptr;
    for (const SBannerSave& banner : allBanners) {
        const bool wasSeenInPeriod = banner.Type != ChestType::None && banner.LastOpenTime > periodStart;
        const bool isHeroKnown = Base::Hero.Find(banner.idHero) != nullptr;
        if (!wasSeenInPeriod || !isHeroKnown) continue;
        if (!mostUsedBanner || banner.DrawsInPeriod > mostUsedBanner->DrawsInPeriod) mostUsedBanner = &banner;
    }
    return mostUsedBanner ? std::optional(mostUsedBanner->idHero) : std::nullopt;
}

void SBannersSave::ResetDrawCounts() {
    Banner.DrawsInPeriod = 0;
    for (SBannerSave& other : Others) other.DrawsInPeriod = 0;
}

// Updates the banner for a new period, even if the player does not open it.
void SBannersSave::Fix() {
    const bool isCurrentBanner = Banner.Type != ChestType::None && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrentBanner) UpdateBanner(Banner.idHero);
}
