#pragma once
#include <set>
#include <string>

#include "engine/screen/Screen.h"

class Text;

// Finds faults that a random test can notice: errors in the log, cut texts, and texts without a translation.
class ScreenCheck {
public:
    bool PrintsDiscoveries = false;  // prints each scene and panel when it is first visible

    // Collects the texts that are translated while this object exists. Only one object can exist at a time.
    ScreenCheck();
    ~ScreenCheck();
    ScreenCheck(const ScreenCheck&) = delete;

    // Checks the visible screen and everything that has happened since the last call. Returns the first fault, or an
    // empty string.
    std::string FindFault();

private:
    std::string FindMissingTranslation();
    void AddDiscovery(const std::string& name);

    std::set<std::string> requestedTerms;  // texts that were translated since the last check
    std::set<std::string> discoveries;
};
