/*
 * Translates one ImpressionData into the event formats of two services. Both functions have the
 * signature that AdRevenue expects for `report`, and AdService wraps each adapter once with each
 * of them, so one OnImpressionSuccess event reaches both services.
 */
#include "services/ads/AdRevenue.h"

#include "services/analytics/Sdks.h"

namespace {
// The names under which an ad platform is reported to the analytics service and to the attribution service.
struct PlatformNames {
    const char *Analytics, *Attribution;
};

// The two services know the same platform by different names: Max is "AppLovin" for analytics but
// "applovin_max_sdk" for attribution. A new AdPlatform needs its own line here, or it falls
// through to the empty names.
PlatformNames GetPlatformNames(AdPlatform platform) {
    if (platform == AdPlatform::IronSource) return {"ironSource", "ironsource_sdk"};
    if (platform == AdPlatform::Max) return {"AppLovin", "applovin_max_sdk"};
    if (platform == AdPlatform::Admob) return {"AdMob", "admob_sdk"};
    return {"", ""};
}
}  // namespace

void FirebaseMeasureAdRevenue::LogAdRevenueEvent(const ImpressionData& impression) {
    // The format is sent as the name of its enumerator, so renaming a value of AdFormat also
    // changes the reported data.
    GetAnalyticsSdk().LogEvent("ad_impression", {{"ad_platform", GetPlatformNames(impression.AdPlatform).Analytics},
                                                 {"ad_source", impression.AdNetwork},
                                                 {"ad_unit_name", impression.AdUnit},
                                                 {"ad_format", GetEnumName(impression.AdFormat)},
                                                 {"ad_placement", impression.AdPlacement},
                                                 {"currency", impression.Currency},
                                                 {"value", impression.Revenue}});
}

void AdjustMeasureAdRevenue::LogAdRevenueEvent(const ImpressionData& impression) {
    // Amount and currency are passed on together without conversion.
    GetAttributionSdk().TrackAdRevenue({.Source = GetPlatformNames(impression.AdPlatform).Attribution,
                                        .Revenue = impression.Revenue,
                                        .Currency = impression.Currency,
                                        .Network = impression.AdNetwork,
                                        .Unit = impression.AdUnit,
                                        .Placement = impression.AdPlacement});
}
