#pragma once
#include "services/ads/AdFormats.h"

// Base class for decorators of an ad adapter. The decorator forwards its calls to the wrapped adapter, and forwards the
// events of that adapter to its own listeners. Handlers that a decorator adds to `Adapter` run after these listeners.
template <class Format>
class AdAdapterWrapper : public Format {
public:
    explicit AdAdapterWrapper(std::unique_ptr<Format> adapter) : Adapter(std::move(adapter)) {
        this->ForwardEventsFrom(*Adapter);
    }
    void Load() override { Adapter->Load(); }

protected:
    const std::unique_ptr<Format> Adapter;
};

template <class Format>
class AdDecorator : public AdAdapterWrapper<Format> {
public:
    using AdAdapterWrapper<Format>::AdAdapterWrapper;
};

template <>
class AdDecorator<IRewardVideoAdapter> : public AdAdapterWrapper<IRewardVideoAdapter> {
public:
    using AdAdapterWrapper::AdAdapterWrapper;
    bool IsReady() const override { return Adapter->IsReady(); }
    void Show(Placement placement) override { Adapter->Show(std::move(placement)); }
};
