// Counts the player's draws on the hero banner. The shop shows the banner of one hero at a time, for a certain period.
// `Banner` contains the counters of this hero. When another hero follows, they move to `EarlierBanners`, because heroes
// return.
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

void SBannerSave::UpdatePeriodEnd() { PeriodEnd() = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

void SBannersSave::UpdateBanner(int heroId) {
    SwitchToHero(heroId);
    // The remote configuration can also extend the current period. Then, this condition is false.
    const bool isNewPeriod = Banner.PeriodEnd() <= Save::RemoteConfig.GetBannerPeriodStart();
    // In a new period, only the count towards an epic piece starts again. The player keeps even this count while a
    // wrong clock could be the reason for the new period.
    const bool hasOldPeriodEnded = UnbiasedTime::HasPassedOnTrustedClock(Banner.PeriodEnd());
    if (isNewPeriod && hasOldPeriodEnded) Banner.DrawsSinceEpic() = 0;
    Banner.UpdatePeriodEnd();
}

void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.WasSeen() && Banner.idHero != heroId;
    if (showsOtherHero) EarlierBanners.push_back(std::exchange(Banner, {}));
    RemoveObsoleteBanners(EarlierBanners);
    const auto returningBanner = std::ranges::find(EarlierBanners, heroId, &SBannerSave::idHero);
    if (returningBanner != EarlierBanners.end()) {
        Banner = *returningBanner;
        EarlierBanners.erase(returningBanner);
    }
    Banner.Type = ChestType::BannerS;
    Banner.idHero = heroId;
}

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

// The stored form: all members, or null for a banner that the player has never seen.
Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.WasSeen())
        banner.ForEachField([&](const Field& field) { members.SetMember(field.Name, field.GetValue()); });
    return members;
}

bool FromValue(const Value& value, SBannerSave& result) {
    if (!value.AsMap()) return value.IsNull();
    result.ForEachField([&](const Field& field) {
        if (const Value* member = value.FindMember(field.Name)) field.SetValue(*member);
    });
    const bool isOldFormat = !value.FindMember("Draws");  // the first versions did not store `DrawsInPeriod`
    if (isOldFormat) result.DrawsInPeriod = result.DrawsInRound();
    return true;
}
