#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"

// Fetches what the game's operator decides from afar, at every start and new day; nobody waits for it. Only the names
// that RemoteConfigSave declares are taken, and kept for the next run.
class IRemoteConfigService : public IService {
public:
    Signal<> OnFetchSuccess, OnFetchError;

    // If the values cannot be had, those of the last time stay.
    virtual Task<> Fetch() = 0;
    // As it was last fetched, in this run or an earlier one, or else its default; empty for a name that is not
    // declared.
    virtual std::string GetValue(const std::string& name) const = 0;
    virtual bool WasDelivered(const std::string& name) const = 0;
};
