/*
 * Simulates the analytics and attribution SDKs by writing what they are told to the journal.
 * Callers reach them through the two getters, which create each object on first use and then
 * return the same one.
 */
#include "services/analytics/Sdks.h"

#include "services/analytics/Journal.h"

namespace {
class SimulatedAnalytics : public IAnalyticsSdk {
    // Lets a service that waits for this result become ready.
    Task<bool> CheckDependencies() override { co_return true; }
    void LogEvent(const std::string& name, const Value::Map& parameters) override {
        Journal::Write("Analytics", name, parameters);
    }
    void SetUserId(const std::string& id) override { Journal::Write("Analytics", "user id", {{"id", id}}); }
    void SetUserProperty(const std::string& name, const std::string& value) override {
        Journal::Write("Analytics", "user property", {{"name", name}, {"value", value}});
    }
};

class SimulatedAttribution : public IAttributionSdk {
    void Start(const AttributionSettings& settings) override {
        // Leaves out the app token, because the journal must not contain secrets.
        Journal::Write(
            "Attribution", "start",
            {{"environment", GetEnumName(settings.Environment)}, {"sendInBackground", settings.SendInBackground}});
    }
    void TrackEvent(const AttributedEvent& event) override {
        // The temporary value lives until Write returns, so its map can be passed without a copy.
        Journal::Write("Attribution", "event", *MakeValue(event).AsMap());
    }
    void TrackAdRevenue(const AttributedAdRevenue& revenue) override {
        Journal::Write("Attribution", "ad revenue", *MakeValue(revenue).AsMap());
    }
};
}  // namespace

IAnalyticsSdk& GetAnalyticsSdk() {
    static SimulatedAnalytics sdk;
    return sdk;
}

IAttributionSdk& GetAttributionSdk() {
    static SimulatedAttribution sdk;
    return sdk;
}
