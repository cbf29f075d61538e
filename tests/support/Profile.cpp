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
#include "services/remote/EventTurns.h"

Profile::Profile() : file(testing::TempDir() + "profile-" + std::to_string(getpid()) + ".db") {
    setenv("TZ", "UTC", true);  // the events' dates are the device's own
    tzset();
    World::ReplaceScene("none");  // whoever fought in another test may know tables that are gone
    static const Faults faults = LoadContent("assets/tables");
    EXPECT_TRUE(faults.empty());
    Forget();
    Clock::Simulate(DateTime(2026, 3, 1, 8));
    Start();
    auto& remote = Save::RemoteConfig.Configs;
    for (auto lines = LocalRemoteConfig::Answer(Clock::Device()); auto& line : *lines) remote[line.Name] = line.Value;
    for (const EventTurns& event : LocalRemoteConfig::Calendar()) {
        remote[event.StartName] = "2026-01-02 00:00";
        remote[event.EndName] = "2026-12-29 00:00";
    }
    Save::Changed();
    Step();
    Start();
}

Profile::~Profile() {
    Tasks::Finish();
    Preferences::Close();
    Forget();
    for (auto& record : AllRecords()) record.Renew();  // other tests know nothing of him
}

void Profile::Forget() {
    for (const char* part : {"", ".twin", ".lock"}) std::remove((file + part).c_str());
}

void Profile::Start(const std::string& folder) {
    ASSERT_TRUE(Preferences::Open(file));
    DatasaveManager::BeforeInit(folder);
    if (HasTimeServer) UnbiasedTime::Correct(*Clock::Simulated());
    DataliveManager::AfterInit();
    if (HasTimeServer) Save::RemoteConfig.NoteFetched();
    DatasaveManager::AfterInit();
    Step();
}

void Profile::GoTo(DateTime moment) {
    Clock::Simulate(moment);
    UnbiasedTime::Correct(moment);
    Save::RemoteConfig.NoteFetched();
}

void Profile::Step() { StepWorld(); }

Profile::Records Profile::Read() {
    Records records;
    for (auto& record : AllRecords()) records[record.Name] = record.Write();
    return records;
}

std::set<std::string> Profile::ChangedSince(const Records& before) {
    std::set<std::string> changed;
    for (auto& [name, record] : Read())
        if (record != before.at(name)) changed.insert(name);
    return changed;
}

bool Profile::IsKeptAside(const std::string& key, const std::string& text) {
    return std::ranges::any_of(Preferences::Keys(Layouts::Home + ("/Damaged/" + key) + "/"),
                               [&text](const std::string& kept) { return Preferences::Text(kept) == text; });
}
