#pragma once
#include "engine/base/Fields.h"
#include "engine/device/Task.h"

// What the game needs of the two services that count for it. Neither can be had here: their stand-ins write into the
// journal, and nothing leaves the machine.

// Counts what players do.
class IAnalyticsSdk {
public:
    virtual ~IAnalyticsSdk() = default;
    // Whether it can be used on this device.
    virtual Task<bool> CheckDependencies() = 0;
    // The parameters are texts and numbers, and keep their order.
    virtual void LogEvent(const std::string& name, const Value::Map& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
};
IAnalyticsSdk& GetAnalyticsSdk();

ENUM(AdjustTrackingEnvironment, Sandbox, Production)

struct AttributedEvent {
    std::string Name;
    std::map<std::string, std::string> Parameters;
    std::string TransactionId;  // this and the next two only for a purchase
    double Revenue = 0;
    std::string Currency;
    FIELDS(Name, Parameters, TransactionId, Revenue, Currency)
};

struct AttributedAdRevenue {
    std::string Source;
    double Revenue = 0;
    std::string Currency, Network, Unit, Placement;
    FIELDS(Source, Revenue, Currency, Network, Unit, Placement)
};

// Counts what players bring in.
class IAttributionSdk {
public:
    virtual ~IAttributionSdk() = default;
    virtual void Start(const std::string& appToken, AdjustTrackingEnvironment environment, bool sendInBackground) = 0;
    virtual void TrackEvent(const AttributedEvent& event) = 0;
    virtual void TrackAdRevenue(const AttributedAdRevenue& revenue) = 0;
};
IAttributionSdk& GetAttributionSdk();
