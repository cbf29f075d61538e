// Benchmarks for writing the saved game.

#include "content/Content.h"
#include "engine/base/Bench.h"
#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"

namespace {
void OpenProfile() {
    LoadContent("assets/tables");
    Preferences::Open(GetSessionTemporaryFolder() + "/records.db");
    DatasaveManager::BeforeInit();
    DatasaveManager::AfterInit();
}

void WriteAll() {
    DatasaveManager::SaveAllRecords();
    DatasaveManager::FlushPendingWrites();
}
const Benchmark writingAll("writing all 55 records", 50, WriteAll, OpenProfile);

void WriteOne() {
    Save::General.CountLevel++;
    DatasaveManager::FlushPendingWrites();
}
const Benchmark writingOne("detecting and writing a single changed record", 16, WriteOne, OpenProfile);
}  // namespace
