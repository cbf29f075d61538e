#pragma once
#include "engine/base/Value.h"
#include "framework/Architecture.h"

// Starts one of the services that count for the game, and takes reports for it. Before it is ready they are dropped.
class IAnalyticService : public IService {
public:
    // Of the parameters, texts and numbers are reported. An event without a name is an error.
    void LogEvent(const std::string& name, Value::Map parameters);
    // Nothing unless both are given.
    void SetUserProperty(const std::string& name, const std::string& value);
    void SetUserId(const std::string& id);

protected:
    virtual void Track(const std::string& name, const Value::Map& parameters) = 0;
    virtual void TrackUserProperty(const std::string& name, const std::string& value) {}
    virtual void TrackUserId(const std::string& id) {}

    bool isReady = false;
};

class IFirebaseAnalyticService : public IAnalyticService {};
// It takes events only, and their parameters as texts.
class IAdjustAnalyticService : public IAnalyticService {};
