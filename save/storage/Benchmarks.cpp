// How long it takes to keep the profile.

#include "content/Content.h"
#include "engine/base/Bench.h"
#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"

namespace {
void OpenProfile() {
    LoadContent("assets/tables");
    Preferences::Open(FolderOfThisRun() + "/records.db");
    DatasaveManager::BeforeInit();
    DatasaveManager::AfterInit();
}

void WriteAll() {
    DatasaveManager::SaveAnew();
    DatasaveManager::Write();
}
const Benchmark writingAll("writing all 55 records", 50, WriteAll, OpenProfile);

void WriteOne() {
    Save::General.CountLevel++;
    DatasaveManager::Write();
}
const Benchmark writingOne("noticing that one has changed, and writing it to the disk", 16, WriteOne, OpenProfile);
}  // namespace
