#pragma once
#include "engine/base/Fields.h"
#include "engine/device/Task.h"

// Interfaces of the analytics and the attribution service. Both are simulated: they write to the journal and send
// nothing over the network.

// Records player behavior.
class IAnalyticsSdk {
public:
    virtual ~IAnalyticsSdk() = default;
    // Returns whether the service is available on this device.
    virtual Task<bool> CheckDependencies() = 0;
    // Records an event with its parameters. Each parameter is a text or a number.
    virtual void LogEvent(const std::string& name, const Value::Map& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
};
IAnalyticsSdk& GetAnalyticsSdk();

ENUM(AdjustTrackingEnvironment, Sandbox, Production)

struct AttributionSettings {
    std::string AppToken;
    AdjustTrackingEnvironment Environment = AdjustTrackingEnvironment::Sandbox;
    bool SendInBackground = false;
};

struct AttributedEvent {
    std::string Name;
    std::map<std::string, std::string> Parameters;
    std::string TransactionId;  // this and the next two fields are only used for purchases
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

// Records the revenue from purchases and ads.
class IAttributionSdk {
public:
    virtual ~IAttributionSdk() = default;
    virtual void Start(const AttributionSettings& settings) = 0;
    virtual void TrackEvent(const AttributedEvent& event) = 0;
    virtual void TrackAdRevenue(const AttributedAdRevenue& revenue) = 0;
};
IAttributionSdk& GetAttributionSdk();
