#include "save/DatasaveManager.h"

#include <filesystem>

#include "content/Content.h"
#include "engine/base/Bench.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "framework/JsonSerializer.h"
#include "framework/Savers.h"
#include "framework/Settings.h"
#include "framework/SimpleEncoder.h"
#include "framework/UnbiasedTime.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/player/General.h"

namespace {
const std::string Home = "com.brevix.quarlo.plenth";
const size_t LoadedFirst = 2;  // General and RemoteConfig

// What is known of a record since it was loaded.
struct State {
    bool Loaded = false;
    bool Asked = false;  // Save() was called
    Value Stored;
};
std::vector<State> states;
bool writeIsDue = false;
bool fromOlderLayout = false;
std::unique_ptr<SaveService> service;

Value Stored(const StoredRecord& record) {
    Value members = record.Write();
    members.Set("$type", record.Class);
    return members;
}

// Where the stored text of a record lies that could not be read.
std::string DamagedKey(const StoredRecord& record) { return Home + "/Damaged/" + record.Key; }

void SetAside(const StoredRecord& record, const std::string& why) {
    LogError("[DatasaveManager] The record " + record.Key + " cannot be read and begins anew: " + why);
    if (!Preferences::Has(DamagedKey(record)))
        Preferences::Set(DamagedKey(record), service->Saver->Load(DatasaveManager::KeyOf(record)));
    auto names = DatasaveManager::Damaged();
    AddOnce(names, record.Name);
    Preferences::Set("DamagedRecords", WriteValue(names).ToText());
    Preferences::Set("DamageNews", 1);
    DatasaveManager::Keep(record.Record);
}

void Load(size_t i) {
    const StoredRecord& record = AllRecords()[i];
    record.Renew();
    states[i] = {.Loaded = true};
    if (!service->Exists(record.Key)) return;
    try {
        auto stored = service->Load(record.Key);
        if (stored && record.Read(*stored)) {
            states[i].Stored = Stored(record);
            return;
        }
        SetAside(record, "it makes no sense");
    } catch (const std::exception& e) {
        SetAside(record, e.what());
    }
    record.Renew();
}

// The first versions kept records in files, later ones under the name of that folder. Returns whether it may be so.
bool UseOlderLayout(const std::string& folder) {
    bool isKnown = Preferences::Number("IsOldUser411") != 0, isKnownToo = Preferences::Number("IsOldUser") != 0;
    bool isOlder = !isKnown && (!Preferences::Has("SavePath") || Preferences::Has(folder + "/Save/Tutorial"));
    Preferences::Set("IsOldUser411", 1);
    Preferences::Set("IsOldUser", 1);
    std::error_code none;
    bool hasFiles = !isKnown && !isKnownToo && !folder.empty() && !std::filesystem::is_empty(folder, none) && !none;
    if (!isOlder && !hasFiles) return false;
    if (hasFiles) service->Saver = std::make_shared<IOSaver>(folder);
    else service->Saver->Path = folder;
    service->Serializer = std::make_shared<JsonSerializer2>();
    return true;
}

void UseCurrentLayout(const std::string& path) {
    service =
        std::make_unique<SaveService>(std::make_shared<PlayerPrefsSaver>(path), std::make_shared<JsonSerializer>(),
                                      std::make_shared<SimpleEncoder>(Setting("SavePassword")));
}

// An error leaves that record as it was, and all others have their turn.
void ForAll(void (BaseDataSave::*call)()) {
    for (auto& record : AllRecords()) {
        Value before = record.Write();
        try {
            (record.Record.*call)();
            continue;
        } catch (const std::exception& e) {
            LogError("[DatasaveManager] The record " + record.Key + " stays as it is: " + e.what());
        }
        record.Renew();
        record.Read(before);
    }
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& folder) {
    std::string path = Preferences::Text("SavePath", Home);
    UseCurrentLayout(path);
    fromOlderLayout = UseOlderLayout(folder);
    Preferences::Set("SavePath", path);
    states.assign(AllRecords().size(), {});
    for (size_t i = 0; i < LoadedFirst; i++) Load(i);
}

void AfterInit() {
    for (size_t i = LoadedFirst; i < states.size(); i++) Load(i);
    if (fromOlderLayout) {
        UseCurrentLayout(Home);
        for (State& state : states) state.Stored = {};
        Save();
    }
    Fix();
}

void Save() {
    for (auto& record : AllRecords()) record.Record.Save();
}

void Keep(BaseDataSave& record) {
    for (size_t i = 0; i < states.size(); i++)
        if (&AllRecords()[i].Record == &record) states[i].Asked = true;
    if (!states.empty() && !std::exchange(writeIsDue, true)) Tasks::OnMain([] { Write(); });
}

std::string KeyOf(const StoredRecord& record) { return service->KeyOf(record.Key); }

bool Write() {
    writeIsDue = false;
    Hold together = Preferences::Together();
    for (size_t i = 0; i < states.size(); i++) {
        const StoredRecord& record = AllRecords()[i];
        bool isDue = std::exchange(states[i].Asked, false) || !record.Record.IsRun();
        if (!states[i].Loaded || !isDue) continue;
        Value text = Stored(record);
        if (text == states[i].Stored) continue;
        service->Save(record.Key, text);
        states[i].Stored = std::move(text);
    }
    together.Release();
    return Preferences::Flush();
}

void Fix() {
    ForAll(&BaseDataSave::Fix);
    if ((UnbiasedTime::UtcNow() - ::Save::General.LastTimeOut).Days() != 0) NextDay();
}

void NextDay() { ForAll(&BaseDataSave::NextDay); }

std::vector<std::string> Damaged() {
    std::vector<std::string> names;
    std::string error;
    ReadValue(FromJson(Preferences::Text("DamagedRecords", "[]"), error), names);
    return names;
}

void ForgetDamage() { Preferences::Delete("DamagedRecords"); }

bool IsDamageNews() {
    bool isNews = Preferences::Has("DamageNews");
    Preferences::Delete("DamageNews");
    return isNews && Preferences::Flush();
}

UserDataCloud NewUserDataCloud() {
    UserDataCloud copy;
    for (auto& record : AllRecords())
        if (!record.Cloud.empty()) copy[record.Cloud] = JsonSerializer().Serialize(record.Write());
    return copy;
}

bool OverwriteCurrentUserData(const UserDataCloud& copy) {
    std::vector<std::pair<const StoredRecord*, Value>> read;
    for (auto& record : AllRecords()) {
        auto member = copy.find(record.Cloud);
        if (record.Cloud.empty() || member == copy.end() || member->second.empty()) continue;
        auto text = JsonSerializer().Deserialize(member->second);
        if (!text || !text->AsMap()) return false;
        read.emplace_back(&record, std::move(*text));
    }
    for (auto& [record, text] : read) {
        record->Renew();
        record->Read(text);
    }
    ForgetDamage();
    Fix();
    Save();
    return true;
}

}  // namespace DatasaveManager

namespace {
void BeginBench() {
    LoadContent("assets/tables");
    Preferences::Open(std::filesystem::temp_directory_path() / "bench-profile.db");
    DatasaveManager::BeforeInit();
    DatasaveManager::AfterInit();
}
const Benchmark writingAll(
    "writing all 55 records", 50,
    [] {
        for (State& state : states) state.Stored = {};
        DatasaveManager::Save();
        DatasaveManager::Write();
    },
    BeginBench);
const Benchmark writingOne(
    "noticing that one has changed, and writing it to the disk", 16,
    [] {
        ::Save::General.CountLevel++;
        DatasaveManager::Write();
    },
    BeginBench);
}  // namespace
