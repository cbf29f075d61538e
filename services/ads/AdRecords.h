#pragma once
#include <memory>

#include "engine/base/Fields.h"

// What travels with the events of an ad, whoever sells it.

ENUM(AdErrorCode, Unexpected, NoAdToShow, ServerResponseFailed, NoInternet, CannotShowWhileOtherShowing,
     CannotLoadWhileOtherShowing, ReachPlacementCapLimit, ReachAdUnitDailyCapLimit)
ENUM(AdFormat, Unidentified, Banner, Interstitial, RewardedVideo, AppOpen)
ENUM(AdPlatform, Unidentified, IronSource, Max, Admob)
ENUM(BannerPosition, Top, Bottom)
ENUM(BannerSize, Standard, Medium, Large, Smart)
ENUM(AppState, Background, Foreground)

// Where in the game an ad is offered. Two are the same only if they are one object.
struct AdPlacement {
    std::string Location;
};
using Placement = std::shared_ptr<const AdPlacement>;
inline Placement MakePlacement(std::string location) {
    return std::make_shared<AdPlacement>(AdPlacement{std::move(location)});
}

struct AdError {
    ::Placement Placement;  // may be none
    AdErrorCode ErrorCode = AdErrorCode::Unexpected;
    std::string Message;
};

// An ad that was paid for.
struct ImpressionData {
    ::AdPlatform AdPlatform = ::AdPlatform::Unidentified;
    std::string AdNetwork, AdUnit;
    ::AdFormat AdFormat = ::AdFormat::Unidentified;
    std::string AdPlacement, Currency;
    double Revenue = 0;
};
