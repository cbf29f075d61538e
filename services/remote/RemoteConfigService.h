#pragma once
#include "framework/Architecture.h"

// A value from afar, read as whatever it is meant to be: 0, false or nothing where it makes no sense.
struct RemoteValue {
    std::string String;

    int Int() const { return int(Float()); }
    float Float() const;
    bool Boolean() const;
};

// Fetches what the game's operator decides from afar, once at every start. Save::RemoteConfig takes over the names that
// it knows, and On::RemoteConfigComplete is posted.
class IRemoteConfigService : public IService {
public:
    // Fails if the values cannot be had; those of the last time stay.
    virtual Task<> Fetch() = 0;
    // As it was last fetched, in this run or an earlier one; empty if it never was.
    virtual RemoteValue GetValue(const std::string& name) const = 0;
};
