#include "services/account/CloudSave.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "save/AudioManager.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"
#include "save/storage/CloudMetadata.h"
#include "save/storage/DamagedRecords.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "services/account/Commands.h"
#include "services/account/PendingUploads.h"

namespace {
const std::string LastCloudSavedTime = "LastCloudSavedTime", LastCloudLoadedTime = "LastCloudLoadedTime";
const std::string LastUploadAccountKey = "LastCloudSavedAccount";  // the account that received the last upload
// Prefix of the keys that store when a saved game was last restored. The ID of its progress follows.
const std::string RestoreTimeKeys = "LastCloudLoadedTime/";

// Executes a command on the server. Returns a failed response if the command throws or the response is invalid.
template <class C>
Task<typename C::Response> TryExecute(C command) {
    typename C::Response response;
    try {
        response = co_await Execute(std::move(command));
        if (response.IsStatusOk() && response.Id.empty()) response.ResponseCode = 0;
    } catch (const std::exception& e) {
        Log(std::string("[CloudSave] ") + e.what());
    }
    co_return response;
}

void SaveCurrentTime(const std::string& key) {
    Preferences::Set(key, std::to_string(UnbiasedTime::UtcNow().ToUnixTime()));
    Preferences::Flush();
}

// Returns a stored time in seconds since 1970, or 0 if it is missing, invalid, or in the future because of a wrong
// clock.
int64_t GetSavedTime(const std::string& key) {
    int64_t seconds = 0;
    bool isNumber = Value(Preferences::GetText(key)).ToInteger(seconds);
    bool isValid = isNumber && seconds > 0 && seconds <= UnbiasedTime::UtcNow().ToUnixTime();
    return isValid ? seconds : 0;
}

size_t smallestRejectedSize = SIZE_MAX;  // the smallest upload that the server has rejected because of its size
bool hasSizeWarning = false;
double uploadsBlockedUntil = 0;  // real time until which the server rejects uploads from this address

void SaveRestoreTime(const std::string& progress) {
    constexpr int64_t day = 24 * 3600;
    for (const std::string& key : Preferences::GetKeys(RestoreTimeKeys))
        if (GetSavedTime(key) < UnbiasedTime::UtcNow().ToUnixTime() - day) Preferences::Delete(key);
    SaveCurrentTime(RestoreTimeKeys + progress);
}

// Returns the first two numbers of a version, such as 1 and 4 for 1.4.2. A change of the stored data has to increase
// one of them.
std::pair<int, int> ParseMajorMinor(const std::string& version) {
    int major = 0, minor = 0;
    std::sscanf(version.c_str(), "%d.%d", &major, &minor);
    return {major, minor};
}

// Assigns the profile in its current state to the account. If records were damaged, starts a new branch to protect the
// cloud saves of other accounts, which may still contain the lost data.
void AssignProfileToAccount() {
    Account::AssignProgressToAccount();
    if (DamagedRecords::HasLostPlayerRecords()) CloudMarks::StartRevisionBranch();
    DamagedRecords::Clear();
}

// Keeps the profile instead of the cloud save with this mark. If that cloud save has blocked uploads, requests a new
// upload.
void KeepProfileInsteadOf(const std::string& mark) {
    if (!CloudSave::GetConflictingRevisionId().empty()) PendingUploads::RequestUpload();
    AssignProfileToAccount();
    CloudMarks::MarkConflictAsResolved(mark);
}
}  // namespace

namespace CloudSave {
Task<bool> FetchCloudRevision() {
    auto stored = co_await TryExecute(ReadSaveVersionCommand{Account::GetId()});
    if (!stored.IsStatusOk() || stored.Id != Account::GetId()) co_return false;
    CloudMarks::SetCloudRevisionId(stored.Id, stored.SaveMark);
    co_return true;
}

Task<UploadResult> Upload() {
    if (!co_await FetchCloudRevision()) co_return UploadResult::Failed;
    if (!GetConflictingRevisionId().empty()) co_return UploadResult::NeedsConsent;
    // The player has to choose between the profile and the cloud save first.
    if (ConflictQuestion) co_return UploadResult::Failed;
    AssignProfileToAccount();
    const int pendingCount = PendingUploads::GetUploadRequestCount();
    UpdateUserMetadataCommand command{Account::GetId(), SerializeCloudSave(DatasaveManager::NewUserDataCloud()),
                                      CloudMarks::GetCloudRevisionId()};
    const size_t size = command.Metadata.size();
    if (size >= smallestRejectedSize) co_return UploadResult::TooLarge;
    if (Time::NowIncludingPauses() < uploadsBlockedUntil) co_return UploadResult::Failed;
    auto response = co_await TryExecute(std::move(command));
    if (response.ResponseCode == HttpStatus::TooLarge) {
        smallestRejectedSize = size;
        hasSizeWarning = true;
        co_return UploadResult::TooLarge;
    }
    constexpr double hour = 3600;
    if (response.ResponseCode == HttpStatus::TooOften) uploadsBlockedUntil = Time::NowIncludingPauses() + hour;
    if (!response.IsStatusOk()) co_return UploadResult::Failed;
    CloudMarks::SetCloudRevisionId(response.Id, response.SaveMark);
    // The player may have switched to another account during the upload.
    if (response.Id == Account::GetId()) PendingUploads::MarkRequestsAsUploaded(pendingCount);
    co_return UploadResult::Done;
}

Task<UploadResult> ForceUpload() {
    Hold transaction = Preferences::BeginTransaction();
    KeepProfileInsteadOf(CloudMarks::GetCloudRevisionId());
    transaction.Release();
    return Upload();
}

bool HasPendingSizeWarning() { return hasSizeWarning; }
bool ConsumeSizeWarning() { return std::exchange(hasSizeWarning, false); }

Task<std::optional<DownloadedSave>> Download() {
    const std::string account = Account::GetLinkedAccountId();
    auto response = co_await TryExecute(ReadUserMetadataCommand{Account::GetId()});
    if (!response.IsStatusOk() || response.Metadata.empty()) co_return {};
    CloudMarks::SetCloudRevisionId(response.Id, response.SaveMark);
    UserDataCloud data;
    bool isFromNewerVersion = ParseMajorMinor(response.AppVersion) > ParseMajorMinor(GetSetting("Version"));
    if (!isFromNewerVersion) data = ParseCloudSave(response.Metadata).value_or(data);
    co_return DownloadedSave{std::move(data), response.UpdatedAt, response.SaveMark, account};
}

bool RestoreFromCloud(const DownloadedSave& cloudSave) {
    Hold transaction = Preferences::BeginTransaction();
    // Uploads that are requested after this line, for example because the cloud save lacks a purchase, stay pending.
    const int pendingCount = PendingUploads::GetUploadRequestCount();
    if (!DatasaveManager::OverwriteCurrentUserData(cloudSave.Records, cloudSave.LinkedAccountId)) return false;
    // The account's cloud save may have changed since the download, or the server may have lost it.
    if (cloudSave.RevisionId == CloudMarks::GetCloudRevisionId()) PendingUploads::MarkRequestsAsUploaded(pendingCount);
    else PendingUploads::RequestUpload();
    Save::General.IsQuitWhilePlayingPvP = false;  // the cloud save may have been uploaded during an arena battle
    DatasaveManager::FlushPendingWrites();
    CloudMarks::StartRevisionBranch(CloudMarks::GetCloudRevisionId());
    SaveRestoreTime(Save::General.Progress);
    SaveCurrentTime(LastCloudLoadedTime);
    AudioManager::ApplySavedVolumes();
    return true;
}

void KeepLocalProgress(const DownloadedSave& rejectedCloudSave) {
    Hold transaction = Preferences::BeginTransaction();
    KeepProfileInsteadOf(rejectedCloudSave.RevisionId);
    SaveCurrentTime(LastCloudLoadedTime);
}

// While player records are damaged, the game must not replace any cloud save, because it may contain the lost data.
std::string GetConflictingRevisionId() {
    const std::string mark = CloudMarks::GetCloudRevisionId();
    bool canReplace = !DamagedRecords::HasLostPlayerRecords() && CloudMarks::CanReplaceCloudSave(mark);
    return canReplace ? "" : mark;
}

bool HasUnresolvedConflict() {
    return ConflictQuestion || !CloudMarks::CanReplaceCloudSave(CloudMarks::GetCloudRevisionId()) ||
           Account::HasProgressOfAnotherPlayer();
}

int64_t GetRestoreTime(const DownloadedSave& cloudSave) {
    return GetSavedTime(RestoreTimeKeys + GetProgressId(cloudSave.Records));
}

int64_t GetLastUploadTime() {
    bool isSameAccount = Preferences::GetText(LastUploadAccountKey) == Account::GetId();
    return isSameAccount && !HasUnresolvedConflict() ? GetSavedTime(LastCloudSavedTime) : 0;
}
int64_t GetLastRestoreTime() { return HasUnresolvedConflict() ? 0 : GetSavedTime(LastCloudLoadedTime); }
void SaveManualUploadTime() {
    Preferences::Set(LastUploadAccountKey, Account::GetId());
    SaveCurrentTime(LastCloudSavedTime);
}
}  // namespace CloudSave
