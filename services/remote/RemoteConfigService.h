#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"

// Fetches remote configuration values in the background when the game starts and on each new day. Stores the values for
// the next session. Ignores names that RemoteConfigSave does not declare.
class IRemoteConfigService : public IService {
public:
    Signal<> OnFetchSuccess, OnFetchError;

    // Fetches all values. A value that is missing in the response is reset to its default. If the request fails, all
    // values stay unchanged.
    virtual Task<> Fetch() = 0;
    // Returns the last fetched value, or the default if it was never fetched. Returns an empty string for undeclared
    // names.
    virtual std::string GetValue(const std::string& name) const = 0;
};

// Copies all values to the player's record after each fetch. Called once, after the services have been created.
void CopyRemoteValuesToRecordAfterFetch();
