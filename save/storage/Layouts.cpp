#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath", FolderKeysMark = "IsOldUser411", FilesMark = "IsOldUser";

std::unique_ptr<SaveService> Enciphered(std::shared_ptr<ISaver> saver, std::shared_ptr<ISerializer> serializer) {
    auto cipher = std::make_shared<SimpleEncoder>(Setting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), cipher);
}
}  // namespace

namespace Layouts {
bool HoldsRecords(SaveService& service) {
    return std::ranges::any_of(AllRecords(), [&](auto& record) { return service.Exists(record.Key); });
}

std::unique_ptr<SaveService> At(const std::string& path) {
    return Enciphered(std::make_shared<PlayerPrefsSaver>(path), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> Current() {
    auto named = At(Preferences::Text(PathKey, Home)), usual = At(Home);
    bool isNameSpoiled = !HoldsRecords(*named) && HoldsRecords(*usual);
    return isNameSpoiled ? std::move(usual) : std::move(named);
}

std::unique_ptr<SaveService> Older(const std::string& folder) {
    if (Preferences::Number(FolderKeysMark) != 0) return nullptr;
    auto serializer = std::make_shared<JsonSerializer2>();
    auto files = Enciphered(std::make_shared<IOSaver>(folder), serializer);
    bool hasLeftFiles = Preferences::Number(FilesMark) != 0;
    if (!hasLeftFiles && HoldsRecords(*files)) return files;
    auto keys = Enciphered(std::make_shared<PlayerPrefsSaver>(folder), serializer);
    return HoldsRecords(*keys) ? std::move(keys) : nullptr;
}

void Mark(const SaveService& current) {
    Preferences::Set(PathKey, current.Saver->Path);
    Preferences::Set(FolderKeysMark, 1);
    Preferences::Set(FilesMark, 1);
}
}  // namespace Layouts
