#pragma once
#include <gtest/gtest.h>

#include <set>

#include "engine/base/DateTime.h"
#include "engine/base/Value.h"

// A new player's device, on 1 March 2026 at 8 o'clock.
class Profile : public testing::Test {
protected:
    Profile();
    ~Profile();

    // Starts the game, as after it was closed or killed. The first versions may have left records under that folder.
    void Start(const std::string& folder = "");
    bool HasTimeServer = true;  // it answers at each start
    // On that day the device, and the game with it, have gone on.
    static void GoTo(DateTime moment);
    // Lets the step pass in which changes are written.
    void Step();

    using Records = std::map<std::string, Value>;
    // All records as they stand.
    static Records Read();
    // Which of them differ now.
    static std::set<std::string> ChangedSince(const Records& before);

    // Among the damaged texts of that record or list.
    static bool IsKeptAside(const std::string& key, const std::string& text);

    std::string file;  // where it is kept
    void Forget();     // all that it keeps
};
