#pragma once
#include "services/ads/AdDecorator.h"
#include "services/ads/ExponentialCooldown.h"

// Keeps a format loaded without anybody asking: at once after an ad is gone, and after a wait if there was none to
// load.
template <class Format>
class AutoRequest : public AdDecorator<Format> {
public:
    AutoRequest(ExponentialCooldown& strategy, std::unique_ptr<Format> adapter)
        : AdDecorator<Format>(std::move(adapter)) {
        strategy.OnRequest.Subscribe([this] { this->Load(); });
        this->Adapter->OnLoadSucceeded.Subscribe([&strategy](const Placement&) { strategy.MarkSuccess(); });
        this->Adapter->OnLoadFailed.Subscribe([&strategy](const AdError&) { strategy.Request(); });
        if constexpr (std::derived_from<Format, IFullScreenAd>) {
            this->Adapter->OnShowFailed.Subscribe([this](const AdError&) { this->Load(); });
            this->Adapter->OnClosed.Subscribe([this] { this->Load(); });
        }
    }
};
