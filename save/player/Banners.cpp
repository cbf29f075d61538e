// Counts the player's draws on the hero banner. The shop shows one hero at a time, for a certain period. `Banner` has
// the counters of this hero, and `EarlierBanners` those of other heroes, who may return.
//
// `SBannerSave`, here also called BannerCounters, contains the counters of one hero. `SBannersSave` is the record of
// all.
//
// When the shop shows another hero, UpdateBanner() exchanges the counters. A hero who returns keeps all counters,
// except for the count towards a guaranteed epic piece.
#include "save/player/Banners.h"

#include "content/battle/Hero.h"
#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"

SBannersSave Save::SBanner;

namespace {
bool HasPeriodEnded(const BannerCounters& banner) { return UnbiasedTime::HasPassedOnTrustedClock(banner.PeriodEnd()); }

// Removes the counters of heroes whose period has ended. Keeps those with draws in the current new-hero event, whose
// last mission grants the hero with the most draws.
void RemoveObsoleteBanners(std::vector<BannerCounters>& banners) {
    std::erase_if(banners, [](const BannerCounters& banner) {
        const bool isUsedByEvent = banner.DrawsInPeriod > 0;
        return HasPeriodEnded(banner) && !isUsedByEvent;
    });
}

// Whether the shop shows the hero for another period than before. Returns false if the period was only extended.
bool HasHeroReturned(const BannerCounters& banner) {
    const bool isLaterPeriod = Save::RemoteConfig.GetBannerPeriodStart() >= banner.PeriodEnd();
    // If the clock may be wrong, the game may look into the future. The player must not lose the count because of this.
    return isLaterPeriod && HasPeriodEnded(banner);
}
}  // namespace

void SBannerSave::UpdatePeriodEnd() {
    LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS();  // the member that PeriodEnd() returns
}

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    if (HasHeroReturned(Banner)) Banner.ResetDrawsSinceEpic();
    Banner.UpdatePeriodEnd();
}

void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.WasSeen() && Banner.idHero != heroId;
    if (showsOtherHero) EarlierBanners.push_back(std::exchange(Banner, {}));
    RemoveObsoleteBanners(EarlierBanners);
    const auto returningBanner = std::ranges::find(EarlierBanners, heroId, &BannerCounters::idHero);
    if (returningBanner != EarlierBanners.end()) {
        Banner = *returningBanner;
        EarlierBanners.erase(returningBanner);
    }
    Banner.SetHero(heroId);
}

// If the shop still shows the same hero, updates the end of the period, even if the player does not open the banner.
void SBannersSave::BringUpToDate() {
    const bool isCurrentBanner = Banner.WasSeen() && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrentBanner) UpdateBanner(Banner.idHero);
}

// The new-hero event uses the following two functions. `DrawsInPeriod` counts the draws in a period of this event.

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<BannerCounters> candidates = EarlierBanners;
    candidates.push_back(Banner);
    std::erase_if(candidates, [periodStart](const BannerCounters& banner) {
        const bool wasSeenInPeriod = banner.WasSeen() && banner.PeriodEnd() > periodStart;
        return !wasSeenInPeriod || !Base::Hero.Find(banner.idHero);
    });
    if (candidates.empty()) return std::nullopt;
    return std::ranges::max_element(candidates, {}, &BannerCounters::DrawsInPeriod)->idHero;
}

void SBannersSave::ResetDrawCounts() {
    Banner.DrawsInPeriod = 0;
    for (BannerCounters& banner : EarlierBanners) banner.DrawsInPeriod = 0;
}
