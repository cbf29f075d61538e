#pragma once
#include "services/ads/AdFormats.h"

// Base class for decorators of an ad adapter. A decorator forwards all calls to the wrapped adapter, which is stored in
// `Adapter`. When `Adapter` raises an event, the decorator raises the same event.
// A derived class can also add listeners to `Adapter`. These listeners are called after the listeners of the decorator.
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
