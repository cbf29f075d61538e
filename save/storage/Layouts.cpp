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
    auto cipher = std::make_shared<SimpleEncoder>(GetSetting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), cipher);
}
}  // namespace

namespace Layouts {
bool HasRecords(SaveService& service) {
    return std::ranges::any_of(GetAllRecords(), [&](auto& record) { return service.Exists(record.Key); });
}

std::unique_ptr<SaveService> GetStorageAt(const std::string& path) {
    return Enciphered(std::make_shared<PlayerPrefsSaver>(path), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> GetCurrentStorage() {
    auto named = GetStorageAt(Preferences::GetText(PathKey, DefaultPath)), usual = GetStorageAt(DefaultPath);
    bool isNameSpoiled = !HasRecords(*named) && HasRecords(*usual);
    return isNameSpoiled ? std::move(usual) : std::move(named);
}

std::unique_ptr<SaveService> FindOlderStorage(const std::string& folder) {
    if (Preferences::GetNumber(FolderKeysMark) != 0) return nullptr;
    auto serializer = std::make_shared<JsonSerializer2>();
    auto files = Enciphered(std::make_shared<IOSaver>(folder), serializer);
    bool hasLeftFiles = Preferences::GetNumber(FilesMark) != 0;
    if (!hasLeftFiles && HasRecords(*files)) return files;
    auto keys = Enciphered(std::make_shared<PlayerPrefsSaver>(folder), serializer);
    return HasRecords(*keys) ? std::move(keys) : nullptr;
}

void MarkAsCurrent(const SaveService& current) {
    Preferences::Set(PathKey, current.Saver->Path);
    Preferences::Set(FolderKeysMark, 1);
    Preferences::Set(FilesMark, 1);
}
}  // namespace Layouts
