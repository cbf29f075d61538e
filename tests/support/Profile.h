#pragma once
#include <gtest/gtest.h>

#include <set>

#include "engine/base/DateTime.h"
#include "engine/base/Value.h"

// A fixture with a new player's device. The date is 1 March 2026, 8:00.
class Profile : public testing::Test {
protected:
    Profile();
    ~Profile();

    // Starts the game again, as after it was closed or killed. `folder` can contain records in the format of the first
    // versions.
    void Start(const std::string& folder = "");
    bool HasTimeServer = true;  // whether a time server responds at each start
    // Sets the clocks of the device and the server to this moment.
    static void SetTime(DateTime moment);
    // Runs one step, at whose end all changed records are written.
    void Step();

    using Records = std::map<std::string, Value>;
    // Returns the current values of all records.
    static Records ReadRecords();
    // Returns the names of the records that have changed since `before`.
    static std::set<std::string> GetChangedRecords(const Records& before);

    // Whether `text` was archived as a damaged version of this record or list.
    static bool IsArchived(const std::string& key, const std::string& text);

    std::string file;  // the preferences file
    // Deletes the preferences file and its copies.
    void DeleteFiles();
};
