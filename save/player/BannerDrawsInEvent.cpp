// Counts the draws on the hero banner for the new-hero event, whose last mission grants the hero with the most draws.
#include "content/battle/Hero.h"
#include "save/player/Banners.h"

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<BannerCounters> candidates = EarlierBanners;
    candidates.push_back(Banner);
    std::erase_if(candidates, [periodStart](const BannerCounters& banner) {
        const bool wasSeenInPeriod = banner.WasSeen() && banner.ShownUntil() > periodStart;
        return !wasSeenInPeriod || !Base::Hero.Find(banner.idHero);
    });
    if (candidates.empty()) return std::nullopt;
    return std::ranges::max_element(candidates, {}, &BannerCounters::DrawsInEvent)->idHero;
}

void SBannersSave::ResetDrawCounts() {
    Banner.DrawsInEvent = 0;
    for (BannerCounters& banner : EarlierBanners) banner.DrawsInEvent = 0;
}
