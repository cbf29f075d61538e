#pragma once
#include "services/ads/AdFormats.h"
#include "services/ads/AdNetwork.h"

// Create adapters for the formats of an ad network. When the network calls back, the adapter raises an event such as
// IRewardVideoAdapter::OnRewarded. An adapter receives the callbacks of all ad units of its format. It must live as
// long as the network.

std::unique_ptr<IBannerAdapter> MaxApplovinBanner(IAdNetwork& network, std::string unitId, BannerPosition position);
std::unique_ptr<IInterstitialAdapter> MaxApplovinInterstitial(IAdNetwork& network, std::string unitId);
std::unique_ptr<IRewardVideoAdapter> MaxApplovinRewardVideo(IAdNetwork& network, std::string unitId);

// Converts an ad network's error code. Unknown codes become AdErrorCode::Unexpected.
AdError ToErrorCode(int networkErrorCode, Placement failedPlacement);
