// Counts the player's draws on the hero banner. The shop shows one hero at a time, for a certain period. `Banner`
// contains the counters of this hero, and `EarlierBanners` those of other heroes, who may return.
//
// UpdateBanner() compares the counters with the shop:
// - The shop shows another hero: SwitchToHero() exchanges the counters.
// - The hero has returned for a new period: only the count towards a guaranteed epic piece starts again.
// - The period was extended: all counters stay.
#include "save/player/Banners.h"

#include "content/battle/Hero.h"
#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"

SBannersSave Save::SBanner;

namespace {
// Removes the banners of heroes whose period has ended. If the player has made draws on a banner, keeps it until the
// end of the new-hero event, because the last mission of this event grants the hero with the most draws.
void RemoveObsoleteBanners(std::vector<SBannerSave>& banners) {
    std::erase_if(banners, [](const SBannerSave& banner) {
        return UnbiasedTime::HasPassedOnTrustedClock(banner.PeriodEnd()) && banner.DrawsInPeriod == 0;
    });
}

// Whether the shop shows the hero for a new period. The banner still contains the end of the previous one.
bool HasNewPeriodBegun(const SBannerSave& banner) {
    // If the period was only extended, it began before the end that the banner contains.
    const bool isOtherPeriod = banner.PeriodEnd() <= Save::RemoteConfig.GetBannerPeriodStart();
    // A wrong clock can make the game look into a later period. The player must not lose a count because of this.
    return isOtherPeriod && UnbiasedTime::HasPassedOnTrustedClock(banner.PeriodEnd());
}
}  // namespace

void SBannerSave::UpdatePeriodEnd() { PeriodEnd() = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    if (HasNewPeriodBegun(Banner)) Banner.DrawsSinceEpic() = 0;
    Banner.UpdatePeriodEnd();
}

// Does nothing if `Banner` already belongs to this hero, except for removing obsolete banners.
void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.WasSeen() && Banner.idHero != heroId;
    if (showsOtherHero) EarlierBanners.push_back(std::exchange(Banner, {}));
    RemoveObsoleteBanners(EarlierBanners);
    const auto returningBanner = std::ranges::find(EarlierBanners, heroId, &SBannerSave::idHero);
    if (returningBanner != EarlierBanners.end()) {
        Banner = *returningBanner;
        EarlierBanners.erase(returningBanner);
    }
    Banner.Type = ChestType::BannerS;  // marks the banner as seen, see WasSeen()
    Banner.idHero = heroId;
}

// The following two functions belong to the new-hero event. It counts the draws in each of its own periods, in
// `DrawsInPeriod`.

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<SBannerSave> candidates = EarlierBanners;
    candidates.push_back(Banner);
    std::erase_if(candidates, [periodStart](const SBannerSave& banner) {
        const bool wasSeenInPeriod = banner.WasSeen() && banner.PeriodEnd() > periodStart;
        return !wasSeenInPeriod || !Base::Hero.Find(banner.idHero);
    });
    if (candidates.empty()) return {};
    return std::ranges::max_element(candidates, {}, &SBannerSave::DrawsInPeriod)->idHero;
}

void SBannersSave::ResetDrawCounts() {
    Banner.DrawsInPeriod = 0;
    for (SBannerSave& banner : EarlierBanners) banner.DrawsInPeriod = 0;
}

// Updates the banner for a new period, even if the player does not open it.
void SBannersSave::Fix() {
    const bool isCurrentBanner = Banner.WasSeen() && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrentBanner) UpdateBanner(Banner.idHero);
}
