// How often the player has drawn on the banner of each hero. The banner shows one hero at a time for a certain period.
// When the hero changes, the counters of the previous hero are archived, because heroes return.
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
}  // namespace

void SBannerSave::UpdatePeriodEnd() { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    // If false, the remote configuration has only moved the end of the current period.
    const bool isNewPeriod = Banner.PeriodEnd() <= Save::RemoteConfig.GetBannerPeriodStart();
    if (isNewPeriod && UnbiasedTime::HasPassedOnTrustedClock(Banner.PeriodEnd())) Banner.DrawsSinceEpic() = 0;
    Banner.UpdatePeriodEnd();
}

void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.WasSeen() && Banner.idHero != heroId;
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

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<SBannerSave> candidates = Others;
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
    for (SBannerSave& other : Others) other.DrawsInPeriod = 0;
}

// Updates the banner for a new period, even if the player does not open it.
void SBannersSave::Fix() {
    const bool isCurrentBanner = Banner.WasSeen() && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrentBanner) UpdateBanner(Banner.idHero);
}

// The stored form: all members, or null for a banner that the player has never seen.
Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.WasSeen())
        banner.ForEachField([&](const Field& field) { members.SetMember(field.Name, field.GetValue()); });
    return members;
}

bool FromValue(const Value& value, SBannerSave& result) {
    result.ForEachField([&](const Field& field) {
        if (const Value* member = value.FindMember(field.Name)) field.SetValue(*member);
    });
    const bool isOldFormat = !value.FindMember("Draws");  // the first versions did not store `DrawsInPeriod`
    if (isOldFormat) result.DrawsInPeriod = result.DrawsInRound();
    return value.AsMap() || value.IsNull();
}
