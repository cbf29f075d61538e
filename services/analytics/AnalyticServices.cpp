/*
 * Filters reports about players and hands them to the SDKs. The public methods of IAnalyticService
 * check isReady and the arguments, then call the virtual Track methods that a service overrides.
 * OnInit sets isReady; earlier reports are dropped, not kept for later. The Firebase service
 * forwards events, user properties and user IDs, while the Adjust service overrides only Track, so
 * the empty base methods swallow the rest.
 */
#include "services/analytics/AnalyticServices.h"

#include "engine/base/Log.h"
#include "framework/Settings.h"
#include "services/analytics/Sdks.h"

namespace {
bool IsTextOrNumber(const Value& value) { return value.AsText() || value.ToNumber(); }
}  // namespace

void IAnalyticService::LogEvent(const std::string& eventName, Value::Map parameters) {
    if (!isReady) return;
    if (eventName.empty()) return LogFailedAssertion("Missing [EventName] field to track");
    // Works on this method's own copy, so the caller's map stays as it is. An event that loses all
    // its parameters here is still tracked.
    std::erase_if(parameters, [](const auto& parameter) {
        const auto& [name, value] = parameter;
        return !IsTextOrNumber(value);
    });
    Track(eventName, parameters);
}

void IAnalyticService::SetUserProperty(const std::string& name, const std::string& value) {
    if (isReady && !name.empty() && !value.empty()) TrackUserProperty(name, value);
}

void IAnalyticService::SetUserId(const std::string& userId) {
    if (isReady) TrackUserId(userId);
}

namespace {
class FirebaseAnalyticService : public IFirebaseAnalyticService {
    // If the check returns false, isReady stays false and the service ignores its reports.
    Task<> OnInit(Architecture&) override { isReady = co_await GetAnalyticsSdk().CheckDependencies(); }

    void Track(const std::string& name, const Value::Map& parameters) override {
        GetAnalyticsSdk().LogEvent(name, parameters);
    }
    void TrackUserProperty(const std::string& name, const std::string& value) override {
        GetAnalyticsSdk().SetUserProperty(name, value);
    }
    void TrackUserId(const std::string& userId) override { GetAnalyticsSdk().SetUserId(userId); }
};
SERVICE(IFirebaseAnalyticService, FirebaseAnalyticService)

struct AdjustAnalyticServiceSettings : ScriptableSettingsSingleton<AdjustAnalyticServiceSettings> {
    std::string appToken;
    AdjustTrackingEnvironment environment = AdjustTrackingEnvironment::Sandbox;
    FIELDS(appToken, environment)
};

class AdjustAnalyticService : public IAdjustAnalyticService {
    Task<> OnInit(Architecture&) override {
        const auto& settings = AdjustAnalyticServiceSettings::Instance();
        // Must come before isReady is set, so that no event reaches the SDK before its start.
        GetAttributionSdk().Start(
            {.AppToken = settings.appToken, .Environment = settings.environment, .SendInBackground = true});
        isReady = true;
        Log("[AdjustTrackingProvider] Started in " + GetEnumName(settings.environment));
        co_return;
    }

    void Track(const std::string& name, const Value::Map& parameters) override {
        AttributedEvent event{name};
        // If a name occurs twice, emplace keeps the first value.
        for (auto& [parameter, value] : parameters) event.Parameters.emplace(parameter, value.ToText());
        GetAttributionSdk().TrackEvent(event);
    }
};
SERVICE(IAdjustAnalyticService, AdjustAnalyticService)
}  // namespace
