#pragma once
#include "services/ads/AdFormats.h"
#include "services/ads/AdNetwork.h"

// The innermost links of the chains: they turn a network's notices into the events of a format. Each hears all notices
// of its format, whatever their unit, and must live as long as the network.

std::unique_ptr<IBannerAdapter> MaxApplovinBanner(IAdNetwork& network, std::string unitId, BannerPosition position);
std::unique_ptr<IInterstitialAdapter> MaxApplovinInterstitial(IAdNetwork& network, std::string unitId);
std::unique_ptr<IRewardVideoAdapter> MaxApplovinRewardVideo(IAdNetwork& network, std::string unitId);

// What a network's error code means.
AdError ToErrorCode(int errorCode, Placement placement);
