#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"

// Fetches what the game's operator decides from afar, at every start and new day; nobody waits for it. Only the names
// that RemoteConfigSave declares are taken, and kept for the next run.
class IRemoteConfigService : public IService {
public:
    Signal<> OnFetchSuccess, OnFetchError;

    // The answer is the whole truth: a name that it lacks has its default again. If there is none, all stays as it was.
    virtual Task<> Fetch() = 0;
    // As it was last fetched, in this run or an earlier one, or else its default; empty for a name that is not
    // declared.
    virtual std::string GetValue(const std::string& name) const = 0;
};
