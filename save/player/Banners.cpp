// Counts the player's draws on the hero banner. The shop shows one hero at a time. BannerCounters are the counters of
// one hero. The record contains those of the current hero in `Banner`, and those of heroes who may return in
// `EarlierBanners`.
//
// When the shop shows another hero, UpdateBanner() exchanges the counters. A hero who returns keeps all counters,
// except for the count towards a guaranteed epic piece.
#include "save/player/Banners.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"

SBannersSave Save::SBanner;

namespace {
bool HasLeftShop(const BannerCounters& banner) { return UnbiasedTime::HasPassedOnTrustedClock(banner.ShownUntil()); }

// Removes the counters of heroes who have left the shop. Keeps those that the current new-hero event still needs, see
// BannerDrawsInEvent.cpp.
void RemoveObsoleteBanners(std::vector<BannerCounters>& banners) {
    std::erase_if(banners, [](const BannerCounters& banner) {
        const bool isUsedByEvent = banner.DrawsInEvent > 0;
        return HasLeftShop(banner) && !isUsedByEvent;
    });
}

// Whether the hero had left the shop and is now back. Returns false if the shop only shows the hero for longer.
bool HasHeroReturned(const BannerCounters& banner) {
    const bool isLaterPeriod = Save::RemoteConfig.GetBannerPeriodStart() >= banner.ShownUntil();
    // If the clock may be wrong, the game may look into the future. The player must not lose the count because of this.
    return isLaterPeriod && HasLeftShop(banner);
}
}  // namespace

void SBannerSave::UpdateShownUntil() {
    LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS();  // the member that ShownUntil() returns
}

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    if (HasHeroReturned(Banner)) Banner.ResetDrawsSinceEpic();
    Banner.UpdateShownUntil();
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
