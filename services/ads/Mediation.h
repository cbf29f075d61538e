#pragma once
#include "services/ads/AdFormats.h"
#include "services/ads/AdNetwork.h"

// Create adapters for the formats of an ad network. When the network calls back, the adapter raises an event such as
// IRewardVideoAdapter::OnRewarded. An adapter receives the callbacks of all ad units of its format. It must live as
// long as the network.

std::unique_ptr<IBannerAdapter> CreateBannerAdapter(IAdNetwork& network, std::string unitId, BannerPosition position);
std::unique_ptr<IInterstitialAdapter> CreateInterstitialAdapter(IAdNetwork& network, std::string unitId);
std::unique_ptr<IRewardVideoAdapter> CreateRewardVideoAdapter(IAdNetwork& network, std::string unitId);

// Established names of these functions.
inline std::unique_ptr<IBannerAdapter> MaxApplovinBanner(IAdNetwork& network, std::string unitId,
                                                         BannerPosition position) {
    return CreateBannerAdapter(network, std::move(unitId), position);
}
inline std::unique_ptr<IInterstitialAdapter> MaxApplovinInterstitial(IAdNetwork& network, std::string unitId) {
    return CreateInterstitialAdapter(network, std::move(unitId));
}
inline std::unique_ptr<IRewardVideoAdapter> MaxApplovinRewardVideo(IAdNetwork& network, std::string unitId) {
    return CreateRewardVideoAdapter(network, std::move(unitId));
}

// Describes an ad network's error. Unknown codes become AdErrorCode::Unexpected.
AdError CreateAdError(int networkErrorCode, Placement failedPlacement);
inline AdError ToErrorCode(int networkErrorCode, Placement failedPlacement) {
    return CreateAdError(networkErrorCode, std::move(failedPlacement));
}
