/*
 * Brings the game up in two guarded steps. The first starts the services, opens the saved game and
 * connects the two; the second loads tuning, tables and records, and only then lets events save
 * them.
 */
#include "app/GameStart.h"

#include "app/AppManager.h"
#include "content/Content.h"
#include "engine/App.h"
#include "engine/device/Preferences.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Architecture.h"
#include "save/AudioManager.h"
#include "save/DataliveManager.h"
#include "save/DatasaveManager.h"

namespace {
// Adds an object that exists as long as the game runs.
void AddPersistentObject(const char* templateName) {
    Template::Find(templateName)->Instantiate(World::GetPersistentRoot());
}

void OpenSavedGame() { DatasaveManager::BeforeInit(Preferences::GetProfileFolder()); }
void LoadTuningValues() { DataliveManager::AfterInit(); }
void LoadRecords() { DatasaveManager::AfterInit(); }

void LoadTables() {
    // The variant comes from DataliveManager, so LoadGameData calls LoadTuningValues before this.
    const FileErrors errors = LoadContent("assets/tables", DataliveManager::GetActiveContentVariant());
    // An exception carries one text, so only the first error is reported.
    if (!errors.empty()) throw std::runtime_error(errors.front().ToText());
}

void SaveRecords() {
    DatasaveManager::Save();
    // Flushes at once, because a program in the background can be ended without another event.
    DatasaveManager::FlushPendingWrites();
}
}  // namespace

void GameStart::StartServices() {
    static bool isDone = false;
    if (isDone) return;
    AddPersistentObject("UINotKept");  // warns if the saved game cannot be written
    Game().StartServices();
    OpenSavedGame();
    // Needs the opened saved game, which holds the volumes.
    AudioManager::ApplySavedVolumes();
    AppManager::ConnectServices();
    // Set last, so that a step that threw is run again by the next call.
    isDone = true;
}

void GameStart::LoadGameData() {
    static bool isDone = false;
    if (isDone) return;
    LoadTuningValues();
    LoadTables();
    LoadRecords();
    // Subscribed after LoadRecords, so that neither event can save records that are not loaded
    // yet.
    static const Subscription backgroundSubscription = On::Background.Listen(SaveRecords);
    static const Subscription quitSubscription = On::Quit.Listen(SaveRecords);
    AddPersistentObject("Calendar");  // closes and opens events, and starts new days while the game runs
    isDone = true;
}
