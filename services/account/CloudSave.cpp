#include "services/account/CloudSave.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/AudioManager.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"
#include "save/storage/CloudCopy.h"
#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "services/account/CloudVersion.h"
#include "services/account/Commands.h"

namespace {
const std::string LastCloudSavedTime = "LastCloudSavedTime", LastCloudLoadedTime = "LastCloudLoadedTime";
const std::string SavedAccountKey = "LastCloudSavedAccount";  // whose copy that was
constexpr double SecondsAfterPurchase = 5;

// The answer to a command; nothing unless the server has said that it is done.
template <class C>
Task<std::optional<typename C::Response>> Confirmed(C command) {
    try {
        auto response = co_await Execute(std::move(command));
        if (response.IsParsed() && !response.Id.empty()) co_return response;
    } catch (const std::exception& e) {
        Log(std::string("[CloudSave] ") + e.what());
    }
    co_return {};
}

void Stamp(const std::string& key) {
    Preferences::Set(key, std::to_string(UnbiasedTime::UtcNow().ToUnixTime()));
    Preferences::Flush();
}

// One that makes no sense, or that a wrong clock has put ahead, counts as never.
int64_t StampOf(const std::string& key) {
    int64_t seconds = 0;
    bool isNumber = Value(Preferences::Text(key)).ToInteger(seconds);
    return isNumber && seconds > 0 && seconds <= UnbiasedTime::UtcNow().ToUnixTime() ? seconds : 0;
}

void NoteChoice() {
    DamagedRecords::Forget();
    CloudVersion::Settle();
    Stamp(LastCloudLoadedTime);
}
}  // namespace

namespace CloudSave {
Task<UploadEnd> Upload() {
    auto stored = co_await Confirmed(ReadSaveVersionCommand{Account::Id()});
    if (!stored || stored->Id != Account::Id()) co_return UploadEnd::Failed;
    CloudCopyVersion copy{stored->SaveVersion, stored->SaveMark};
    if (!CloudVersion::MayReplace(copy)) co_return UploadEnd::NeedsConsent;
    if (!CloudVersion::IsLatest(copy)) Preferences::Delete(LastCloudSavedTime);  // the server has lost that one
    co_return co_await Replace();
}

Task<UploadEnd> Replace() {
    std::string metadata = ToMetadata(DatasaveManager::NewUserDataCloud());
    if (!co_await Confirmed(UpdateUserMetadataCommand{Account::Id(), std::move(metadata)})) co_return UploadEnd::Failed;
    DamagedRecords::Forget();  // there is no better copy any more
    co_return UploadEnd::Done;
}

Task<> UploadAfterPurchase() {
    co_await Delay(SecondsAfterPurchase);
    if (Account::IsSignedIn()) co_await Upload();
}

Task<std::optional<Fetched>> Download() {
    auto stored = co_await Confirmed(ReadUserMetadataCommand{Account::Id()});
    if (!stored) co_return {};
    if (stored->SaveVersion == 0) DamagedRecords::Forget();  // there is nothing to go back to
    auto copy = FromMetadata(stored->Metadata);
    if (!copy) co_return {};
    co_return Fetched{std::move(*copy), stored->UpdatedAt};
}

bool TakeCopy(const UserDataCloud& copy) {
    Hold together = Preferences::Together();
    if (!DatasaveManager::OverwriteCurrentUserData(copy)) return false;
    Save::General.IsQuitWhilePlayingPvP = false;  // the copy may stem from the middle of a battle that he did not leave
    DatasaveManager::Write();
    NoteChoice();
    AudioManager::Begin();
    return true;
}

void KeepLocal() { NoteChoice(); }

int64_t LastSavedTime() {
    bool isHis = Preferences::Text(SavedAccountKey, Account::Id()) == Account::Id();
    return isHis ? StampOf(LastCloudSavedTime) : 0;
}
int64_t LastLoadedTime() { return StampOf(LastCloudLoadedTime); }
void StampSaved() {
    Preferences::Set(SavedAccountKey, Account::Id());
    Stamp(LastCloudSavedTime);
}
}  // namespace CloudSave
