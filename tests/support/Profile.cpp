/*
 * Gives a test a fresh saved profile under simulated clocks, with the game's startup run on it.
 * The save records are global, so the constructor and destructor together keep one test's state
 * from reaching the next. Start() can be called again to imitate a restart on the same file.
 */
#include "tests/support/Profile.h"

#include <unistd.h>

#include <algorithm>

#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "engine/world/World.h"
#include "framework/UnbiasedTime.h"
#include "save/DataliveManager.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/storage/Layouts.h"
#include "services/remote/LocalRemoteConfig.h"

// The process ID keeps test processes that run in parallel from sharing a file.
Profile::Profile() : file(testing::TempDir() + "profile-" + std::to_string(getpid()) + ".db") {
    setenv("TZ", "UTC", true);  // makes event dates independent of the local time zone
    tzset();
    World::ReplaceScene("none");  // removes the fighters of other tests, which may refer to deleted tables
    static const FileErrors errors = LoadContent("assets/tables");
    EXPECT_TRUE(errors.empty());
    DeleteFiles();
    Clock::StartSimulatedClocks(DateTime(2026, 3, 1, 8));
    // This first start comes before the configs are filled. They are then marked as changed and
    // given a step, and the second start repeats the startup with them in place.
    Start();
    auto& configs = Save::RemoteConfig.Configs;
    for (auto lines = LocalRemoteConfig::LoadConfigValues(Clock::GetDeviceTime()); auto& line : *lines)
        configs[line.Name] = line.Value;
    // Runs after the plain values, so it overrides equal names. The simulated date, 1 March 2026,
    // lies inside this window for each event.
    for (const EventPlan& event : LocalRemoteConfig::LoadEventPlans()) {
        configs[event.StartSettingName] = "2026-01-02 00:00";
        configs[event.EndSettingName] = "2026-12-29 00:00";
    }
    Save::MarkRecordsChanged();
    Step();
    Start();
}

Profile::~Profile() {
    // Workers must be done before the preferences close and their files disappear.
    Tasks::WaitForWorkerThreads();
    Preferences::Close();
    DeleteFiles();
    for (auto& record : GetAllRecords()) record.Reset();  // resets all records for the next test
}

void Profile::DeleteFiles() {
    // The empty suffix stands for the database itself. Files that don't exist are ignored.
    for (const char* suffix : {"", ".twin", ".lock"}) std::remove((file + suffix).c_str());
}

void Profile::Start(const std::string& folder) {
    ASSERT_TRUE(Preferences::Open(file));
    DatasaveManager::BeforeInit(folder);
    // Without a time server, neither the server time nor the fetch time is set, as when the game
    // starts offline.
    if (HasTimeServer) UnbiasedTime::SetServerTime(*Clock::GetSimulatedTime());
    DataliveManager::AfterInit();
    if (HasTimeServer) Save::RemoteConfig.UpdateFetchTime();
    DatasaveManager::AfterInit();
    Step();
}

// Moves the device clock and the server time together, so they agree after the jump.
void Profile::SetTime(DateTime moment) {
    Clock::StartSimulatedClocks(moment);
    UnbiasedTime::SetServerTime(moment);
    Save::RemoteConfig.UpdateFetchTime();
}

void Profile::Step() { StepWorld(); }

Profile::Records Profile::ReadRecords() {
    Records records;
    for (auto& record : GetAllRecords()) records[record.Name] = record.GetContent();
    return records;
}

// Compares the current contents with an earlier ReadRecords(). A record that is absent from the
// earlier snapshot makes at() throw.
std::set<std::string> Profile::GetChangedRecords(const Records& before) {
    std::set<std::string> changed;
    for (auto& [name, record] : ReadRecords())
        if (record != before.at(name)) changed.insert(name);
    return changed;
}

// True if at least one entry below the key's "Damaged" path holds exactly this text.
bool Profile::IsArchived(const std::string& key, const std::string& text) {
    return std::ranges::any_of(
        Preferences::GetKeys(Layouts::DefaultPath + ("/Damaged/" + key) + "/"),
        [&text](const std::string& archivedText) { return Preferences::GetText(archivedText) == text; });
}
