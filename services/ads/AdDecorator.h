#pragma once
#include "services/ads/AdFormats.h"

// Base class for decorators of an ad adapter. A decorator forwards all calls to the wrapped adapter, and raises all
// events of the wrapped adapter itself. A derived class can also subscribe to the events of `Adapter`. Its handlers run
// after the listeners of the decorator.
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
