#pragma once
#include <memory>

#include "engine/base/Fields.h"

// Data that is passed with the events of all ad networks.

ENUM(AdErrorCode, Unexpected, NoAdToShow, ServerResponseFailed, NoInternet, CannotShowWhileOtherShowing,
     CannotLoadWhileOtherShowing, ReachPlacementCapLimit, ReachAdUnitDailyCapLimit)
ENUM(AdFormat, Unidentified, Banner, Interstitial, RewardedVideo, AppOpen)
ENUM(AdPlatform, Unidentified, IronSource, Max, Admob)
ENUM(BannerPosition, Top, Bottom)
ENUM(BannerSize, Standard, Medium, Large, Smart)
ENUM(AppState, Background, Foreground)

// The place in the game where an ad is offered. Two placements are equal only if they are the same object, even if they
// have the same `Location`.
struct AdPlacement {
    std::string Location;
};
using Placement = std::shared_ptr<const AdPlacement>;
inline Placement MakePlacement(std::string location) {
    return std::make_shared<AdPlacement>(AdPlacement{std::move(location)});
}

struct AdError {
    ::Placement Placement;  // can be null
    AdErrorCode ErrorCode = AdErrorCode::Unexpected;
    std::string Message;
};

// The revenue of a displayed ad.
struct ImpressionData {
    ::AdPlatform AdPlatform = ::AdPlatform::Unidentified;
    std::string AdNetwork, AdUnit;
    ::AdFormat AdFormat = ::AdFormat::Unidentified;
    std::string AdPlacement, Currency;
    double Revenue = 0;
};
