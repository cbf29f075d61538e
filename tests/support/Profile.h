#pragma once
#include <gtest/gtest.h>

#include <set>

#include "engine/base/DateTime.h"
#include "engine/base/Value.h"

// A test fixture that simulates the device of a new player. The date is 1 March 2026, 8:00.
class Profile : public testing::Test {
protected:
    Profile();
    ~Profile();

    // Starts the game again, as if it had been closed or had crashed. `folder` can contain records in the format of the
    // first versions.
    void Start(const std::string& folder = "");
    bool HasTimeServer = true;  // whether a time server responds at each start
    // Sets the clocks of the device and the time server to this moment.
    static void SetTime(DateTime moment);
    // Runs one step of the game. All changed records are written at its end.
    void Step();

    using Records = std::map<std::string, Value>;
    // Returns the current values of all records.
    static Records ReadRecords();
    // Returns the names of the records that have changed since `before`.
    static std::set<std::string> GetChangedRecords(const Records& before);

    // Whether the archive of damaged data contains `text` for this record or list.
    static bool IsArchived(const std::string& key, const std::string& text);

    std::string file;  // path of the preferences file
    // Deletes the preferences file and its backup copies.
    void DeleteFiles();
};
