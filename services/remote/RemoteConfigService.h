#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"

// A value from afar, read as whatever it is meant to be: 0, false or nothing where it makes no sense.
struct RemoteValue {
    std::string String;

    int Int() const;
    float Float() const;
    bool Boolean() const;
};

// Fetches what the game's operator decides from afar, at every start and new day; nobody waits for it. Only the names
// that RemoteConfigSave declares are taken, and kept for the next run.
class IRemoteConfigService : public IService {
public:
    Signal<> OnFetchSuccess, OnFetchError;

    // If the values cannot be had, those of the last time stay.
    virtual Task<> Fetch() = 0;
    // As it was last fetched, in this run or an earlier one, or else its default; empty for a name that is not
    // declared.
    virtual RemoteValue GetValue(const std::string& name) const = 0;
    virtual bool WasDelivered(const std::string& name) const = 0;
};
