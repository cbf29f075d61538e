#pragma once
#include "services/ads/AdDecorator.h"
#include "services/ads/ExponentialCooldown.h"

// Loads ads of a format automatically: immediately after an ad was closed or could not be shown, and after a delay if
// loading failed.
template <class Format>
class AutoRequest : public AdDecorator<Format> {
public:
    AutoRequest(ExponentialCooldown& retryDelay, std::unique_ptr<Format> adapter)
        : AdDecorator<Format>(std::move(adapter)) {
        retryDelay.OnRequest.Subscribe([this] { this->Load(); });
        this->Adapter->OnLoadSucceeded.Subscribe([&retryDelay](const Placement&) { retryDelay.MarkSuccess(); });
        this->Adapter->OnLoadFailed.Subscribe([&retryDelay](const AdError&) { retryDelay.Request(); });
        if constexpr (std::derived_from<Format, IFullScreenAd>) {
            this->Adapter->OnShowFailed.Subscribe([this](const AdError&) { this->Load(); });
            this->Adapter->OnClosed.Subscribe([this] { this->Load(); });
        }
    }
};
