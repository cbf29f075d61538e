#pragma once
#include "services/ads/AdFormats.h"
#include "services/ads/AdNetwork.h"

// These functions create adapters, which convert the notices of an ad network to the events of an ad format. An adapter
// receives the notices of all ad units of its format, and must live as long as the network.

std::unique_ptr<IBannerAdapter> MaxApplovinBanner(IAdNetwork& network, std::string unitId, BannerPosition position);
std::unique_ptr<IInterstitialAdapter> MaxApplovinInterstitial(IAdNetwork& network, std::string unitId);
std::unique_ptr<IRewardVideoAdapter> MaxApplovinRewardVideo(IAdNetwork& network, std::string unitId);

// Converts an ad network's error code. Unknown codes become AdErrorCode::Unexpected.
AdError ToErrorCode(int networkErrorCode, Placement placement);
