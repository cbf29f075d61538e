// How far the player is from the next guaranteed result on the hero banner. The shop shows these numbers, and
// BannerDraw.cpp grants the guaranteed result when only one draw is left.
#include "save/Tuning.h"
#include "save/player/BannerDraw.h"

int BannerDraw::GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const BannerCounters& counters) {
    return std::max(1, banner.DrawsUntilGuaranteedHero() - counters.DrawsSinceBannerHero());
}

int BannerDraw::GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const BannerCounters& counters) {
    constexpr int maxDrawsUntilEpic = 10;
    const int drawsUntilEpic = std::max(1, maxDrawsUntilEpic - counters.DrawsSinceEpic());
    const bool isHeroGuaranteedInstead = drawsUntilEpic == GetDrawsUntilGuaranteedHero(banner, counters);
    return isHeroGuaranteedInstead ? drawsUntilEpic + 1 : drawsUntilEpic;  // the piece follows one draw after the hero
}

int BannerDraw::GetRandomHeroesLeftInRound(const BannerCounters& counters) {
    const int heroesPerRound = Tuning().GachaHero_StockOneDay;
    return std::max(0, heroesPerRound - counters.HeroesInRound());
}
