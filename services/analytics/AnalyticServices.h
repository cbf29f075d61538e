#pragma once
#include "engine/base/Value.h"
#include "framework/Architecture.h"

// Base class for services that collect usage data. Reports are ignored until the service is ready.
class IAnalyticService : public IService {
public:
    // Reports an event with its text and number parameters, and ignores all other parameters. Logs an error if
    // `eventName` is empty.
    void LogEvent(const std::string& eventName, Value::Map parameters);
    // Sets a property of the user. Ignored if the name or the value is empty.
    void SetUserProperty(const std::string& name, const std::string& value);
    void SetUserId(const std::string& userId);

protected:
    virtual void Track(const std::string& name, const Value::Map& parameters) = 0;
    virtual void TrackUserProperty(const std::string& name, const std::string& value) {}
    virtual void TrackUserId(const std::string& userId) {}

    bool isReady = false;
};

class IFirebaseAnalyticService : public IAnalyticService {};
// Supports only events. Their parameters are sent as texts.
class IAdjustAnalyticService : public IAnalyticService {};
