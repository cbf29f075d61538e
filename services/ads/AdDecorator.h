#pragma once
#include "services/ads/AdFormats.h"

// One link of a chain around an adapter: calls travel inwards, events outwards. What a link subscribes to on its
// Adapter it hears after the event has travelled on.
template <class Format>
class AdLink : public Format {
public:
    explicit AdLink(std::unique_ptr<Format> adapter) : Adapter(std::move(adapter)) {
        this->ForwardEventsFrom(*Adapter);
    }
    void Load() override { Adapter->Load(); }

protected:
    const std::unique_ptr<Format> Adapter;
};

template <class Format>
class AdDecorator : public AdLink<Format> {
public:
    using AdLink<Format>::AdLink;
};

template <>
class AdDecorator<IRewardVideoAdapter> : public AdLink<IRewardVideoAdapter> {
public:
    using AdLink::AdLink;
    bool IsReady() const override { return Adapter->IsReady(); }
    void Show(Placement placement) override { Adapter->Show(std::move(placement)); }
};
