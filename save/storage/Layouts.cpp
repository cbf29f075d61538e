#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath", FolderKeysMark = "IsOldUser411", FilesMark = "IsOldUser";

std::unique_ptr<SaveService> CreateEncryptedStorage(std::shared_ptr<ISaver> saver,
                                                    std::shared_ptr<ISerializer> serializer) {
    auto encoder = std::make_shared<SimpleEncoder>(GetSetting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), encoder);
}
}  // namespace

namespace Layouts {
bool HasRecords(SaveService& storage) {
    return std::ranges::any_of(GetAllRecords(), [&](auto& record) { return storage.Exists(record.StorageKey); });
}

std::unique_ptr<SaveService> OpenStorage(const std::string& keyPrefix) {
    return CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(keyPrefix), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> OpenCurrentStorage() {
    auto configured = OpenStorage(Preferences::GetText(PathKey, DefaultPath)), standard = OpenStorage(DefaultPath);
    bool isPathDamaged = !HasRecords(*configured) && HasRecords(*standard);
    return isPathDamaged ? std::move(standard) : std::move(configured);
}

std::unique_ptr<SaveService> FindLegacyStorage(const std::string& legacyFolder) {
    if (Preferences::GetNumber(FolderKeysMark) != 0) return nullptr;
    auto serializer = std::make_shared<JsonSerializer2>();
    auto files = CreateEncryptedStorage(std::make_shared<IOSaver>(legacyFolder), serializer);
    bool areFilesObsolete = Preferences::GetNumber(FilesMark) != 0;
    if (!areFilesObsolete && HasRecords(*files)) return files;
    auto keys = CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(legacyFolder), serializer);
    return HasRecords(*keys) ? std::move(keys) : nullptr;
}

void MarkAsCurrentStorage(const SaveService& storage) {
    Preferences::Set(PathKey, storage.Saver->Path);
    Preferences::Set(FolderKeysMark, 1);
    Preferences::Set(FilesMark, 1);
}
}  // namespace Layouts
