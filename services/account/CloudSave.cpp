#include "services/account/CloudSave.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "save/AudioManager.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"
#include "save/storage/CloudSaveText.h"
#include "save/storage/DamagedRecords.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/CloudRevisions.h"
#include "services/account/Commands.h"
#include "services/account/PendingUploads.h"

namespace {
const std::string LastCloudSavedTime = "LastCloudSavedTime", LastCloudLoadedTime = "LastCloudLoadedTime";
const std::string LastUploadAccountKey = "LastCloudSavedAccount";  // the account that received the last upload
// Prefix of the keys that store when a saved game was last restored. The ID of the saved game follows.
const std::string RestoreTimeKeys = "LastCloudLoadedTime/";

// Executes a command on the server. Returns an empty response, whose status is not OK, if the command throws or the
// server's response is invalid.
template <class C>
Task<typename C::Response> TryExecute(C command) {
    const typename C::Response failedResponse{};
    try {
        typename C::Response response = co_await Execute(std::move(command));
        const bool lacksRequiredAccountId = response.IsStatusOk() && response.Id.empty();
        if (!lacksRequiredAccountId) co_return response;
    } catch (const std::exception& exception) {
        Log(std::string("[CloudSave] ") + exception.what());
    }
    co_return failedResponse;
}

// Stores the revision ID of the cloud save that the server has returned or received.
template <class R>
void StoreCloudRevision(const R& response) {
    const std::string& accountId = response.Id;
    const std::string& revisionId = response.SaveMark;
    CloudRevisions::SetCloudRevisionId(accountId, revisionId);
}

int64_t GetCurrentUnixTime() { return UnbiasedTime::UtcNow().ToUnixTime(); }

void SaveCurrentTime(const std::string& key) {
    Preferences::Set(key, std::to_string(GetCurrentUnixTime()));
    Preferences::Flush();
}

// Returns a stored time in seconds since 1970. Returns 0 if the time is missing, invalid, or in the future because of a
// wrong clock.
int64_t GetSavedTime(const std::string& key) {
    constexpr int64_t unknownTime = 0;
    const int64_t savedTime = Value(Preferences::GetText(key)).ToInteger().value_or(unknownTime);
    const bool isInPast = savedTime > 0 && savedTime <= GetCurrentUnixTime();
    return isInPast ? savedTime : unknownTime;
}

size_t smallestRejectedSize = SIZE_MAX;  // the smallest upload that the server has rejected because of its size
bool hasSizeWarning = false;
double uploadsBlockedUntil = 0;  // real time until which the server rejects uploads from this address

void DeleteRestoreTimesOlderThanADay() {
    constexpr int64_t secondsPerDay = 24 * 3600;
    for (const std::string& key : Preferences::GetKeys(RestoreTimeKeys)) {
        const bool isOutdated = GetSavedTime(key) < GetCurrentUnixTime() - secondsPerDay;
        if (isOutdated) Preferences::Delete(key);
    }
}

// Stores the current time as the time of the last restore, and as the time when this saved game was last restored.
void SaveRestoreTimes() {
    DeleteRestoreTimesOlderThanADay();
    SaveCurrentTime(RestoreTimeKeys + Save::General.SavedGameId);
    SaveCurrentTime(LastCloudLoadedTime);
}

// Remembers why the server has rejected an upload, so that later uploads do not repeat the mistake.
CloudSave::UploadResult HandleRejectedUpload(int responseCode, size_t uploadSize) {
    if (responseCode == HttpStatus::TooLarge) {
        smallestRejectedSize = uploadSize;
        hasSizeWarning = true;
        return CloudSave::UploadResult::TooLarge;
    }
    constexpr double blockDuration = 3600;  // seconds
    if (responseCode == HttpStatus::TooOften) uploadsBlockedUntil = Time::RealTimeNow() + blockDuration;
    return CloudSave::UploadResult::Failed;
}

// Returns the first two numbers of a version, such as 1 and 4 for 1.4.2. Every change to the format of the stored data
// must increase one of these numbers.
std::pair<int, int> ParseMajorMinor(const std::string& version) {
    int major = 0, minor = 0;
    std::sscanf(version.c_str(), "%d.%d", &major, &minor);
    return {major, minor};
}

// Makes the linked account the owner of the profile, and clears the list of damaged records.
void AssignProfileToAccount() {
    Account::AssignProgressToLinkedAccount();
    // If records were damaged, the cloud saves of the player's other accounts may still contain the lost data. The new
    // revision history makes the game ask the player before it replaces one of these cloud saves.
    if (DamagedRecords::HasLostSavedData()) CloudRevisions::StartNewRevisionHistory();
    DamagedRecords::Clear();
}

// Keeps the profile after the player has rejected the cloud save with this revision ID. If uploads waited for the
// player's decision, requests a new upload.
void KeepProfileInsteadOf(const std::string& rejectedRevisionId) {
    if (CloudSave::NeedsConsentToUpload()) PendingUploads::RequestUpload();
    AssignProfileToAccount();
    CloudRevisions::MarkConflictAsResolved(rejectedRevisionId);
}

// Returns the result of an upload that the server would certainly reject, otherwise nullopt.
std::optional<CloudSave::UploadResult> PredictRejection(size_t uploadSize) {
    if (uploadSize >= smallestRejectedSize) return CloudSave::UploadResult::TooLarge;
    if (Time::RealTimeNow() < uploadsBlockedUntil) return CloudSave::UploadResult::Failed;
    return std::nullopt;
}

// Replaces the account's cloud save with the profile, unless the server would certainly reject the upload.
Task<CloudSave::UploadResult> ReplaceCloudSave() {
    const int includedRequestCount = PendingUploads::GetUploadRequestCount();
    std::string newCloudSave = SerializeCloudSave(DatasaveManager::NewUserDataCloud());
    const size_t uploadSize = newCloudSave.size();
    if (const auto rejection = PredictRejection(uploadSize)) co_return *rejection;

    const UpdateUserMetadataResponse response =
        co_await TryExecute(UpdateUserMetadataCommand{.UserId = Account::GetId(),
                                                      .Metadata = std::move(newCloudSave),
                                                      .ReplacedRevisionId = CloudRevisions::GetCloudRevisionId()});
    if (!response.IsStatusOk()) co_return HandleRejectedUpload(response.ResponseCode, uploadSize);
    StoreCloudRevision(response);
    const bool isStillSignedIn = response.Id == Account::GetId();
    if (isStillSignedIn) PendingUploads::MarkRequestsAsUploaded(includedRequestCount);
    co_return CloudSave::UploadResult::Done;
}

// Returns the records of a downloaded cloud save. Returns no records if the cloud save is damaged or comes from a newer
// version of the game.
UserDataCloud ParseSupportedRecords(const ReadUserMetadataResponse& response) {
    const UserDataCloud noRecords;
    const bool isFromNewerVersion = ParseMajorMinor(response.AppVersion) > ParseMajorMinor(GetSetting("Version"));
    if (isFromNewerVersion) return noRecords;
    return ParseCloudSave(response.Metadata).value_or(noRecords);
}

// Called after a restore, which has replaced all changes that were waiting for an upload. Marks the upload requests for
// these changes as done. If the server has received another cloud save since the download, requests a new upload
// instead. `requestCount` is the number of upload requests before the restore.
void UpdatePendingUploadsAfterRestore(const std::string& restoredRevisionId, int requestCount) {
    const bool isStillOnServer = restoredRevisionId == CloudRevisions::GetCloudRevisionId();
    if (isStillOnServer) PendingUploads::MarkRequestsAsUploaded(requestCount);
    else PendingUploads::RequestUpload();
}

// The cloud save may have been uploaded during an arena battle. That battle must not count as lost.
void ForgetInterruptedArenaBattle() { Save::General.IsQuitWhilePlayingPvP = false; }

// Called after a restore. Allows later uploads to replace the account's current cloud save without asking the player.
// Before an upload replaces any other cloud save, the game asks the player.
void AllowReplacingOnlyCurrentCloudSave() {
    CloudRevisions::StartNewRevisionHistory(CloudRevisions::GetCloudRevisionId());
}

CloudSave::DownloadedSave CreateDownloadedSave(const ReadUserMetadataResponse& response,
                                               const std::string& linkedAccountId) {
    return {.Records = ParseSupportedRecords(response),
            .UpdatedAt = response.UpdatedAt,
            .RevisionId = response.SaveMark,
            .LinkedAccountId = linkedAccountId};
}
}  // namespace

namespace CloudSave {
Task<bool> FetchCloudRevision() {
    ReadSaveVersionResponse response = co_await TryExecute(ReadSaveVersionCommand{Account::GetId()});
    const bool hasSwitchedAccount = response.Id != Account::GetId();
    if (!response.IsStatusOk() || hasSwitchedAccount) co_return false;
    StoreCloudRevision(response);
    co_return true;
}

Task<UploadResult> Upload() {
    if (!co_await FetchCloudRevision()) co_return UploadResult::Failed;
    if (NeedsConsentToUpload()) co_return UploadResult::NeedsConsent;
    const bool isPlayerChoosingSave = bool(ConflictQuestion);
    if (isPlayerChoosingSave) co_return UploadResult::Failed;
    AssignProfileToAccount();
    co_return co_await ReplaceCloudSave();
}

Task<UploadResult> ForceUpload() {
    ScopedHold transaction = Preferences::BeginTransaction();
    KeepProfileInsteadOf(CloudRevisions::GetCloudRevisionId());
    transaction.Release();
    return Upload();
}

bool HasPendingSaveSizeWarning() { return hasSizeWarning; }
void MarkSaveSizeWarningAsShown() { hasSizeWarning = false; }

Task<std::optional<DownloadedSave>> Download() {
    const std::string accountBeforeRequest = Account::GetLinkedAccountId();  // can change during the request
    const ReadUserMetadataResponse response = co_await TryExecute(ReadUserMetadataCommand{Account::GetId()});
    const bool hasCloudSave = response.IsStatusOk() && !response.Metadata.empty();
    if (!hasCloudSave) co_return std::nullopt;
    StoreCloudRevision(response);
    co_return CreateDownloadedSave(response, accountBeforeRequest);
}

bool RestoreFromCloud(const DownloadedSave& cloudSave) {
    ScopedHold transaction = Preferences::BeginTransaction();
    // Uploads that are requested after this line, for example because the cloud save lacks a purchase, stay pending.
    const int requestCountBeforeRestore = PendingUploads::GetUploadRequestCount();
    const bool isRestored = DatasaveManager::OverwriteCurrentUserData(cloudSave.Records, cloudSave.LinkedAccountId);
    if (!isRestored) return false;
    UpdatePendingUploadsAfterRestore(cloudSave.RevisionId, requestCountBeforeRestore);
    ForgetInterruptedArenaBattle();
    DatasaveManager::FlushPendingWrites();
    AllowReplacingOnlyCurrentCloudSave();
    SaveRestoreTimes();
    AudioManager::ApplySavedVolumes();
    return true;
}

void KeepLocalProgress(const DownloadedSave& rejectedCloudSave) {
    ScopedHold transaction = Preferences::BeginTransaction();
    KeepProfileInsteadOf(rejectedCloudSave.RevisionId);
    SaveCurrentTime(LastCloudLoadedTime);
}

bool NeedsConsentToUpload() {
    const bool hasCloudSave = !CloudRevisions::GetCloudRevisionId().empty();
    const bool mayContainLostData = hasCloudSave && DamagedRecords::HasLostSavedData();
    return mayContainLostData || !CloudRevisions::IsCloudSaveKnown();
}

bool HasUnresolvedConflict() {
    return !CloudRevisions::IsCloudSaveKnown() || Account::HasProgressOfAnotherPlayer() || ConflictQuestion;
}

int64_t GetRestoreUnixTime(const DownloadedSave& cloudSave) {
    return GetSavedTime(RestoreTimeKeys + GetSavedGameId(cloudSave.Records));
}

int64_t GetLastUploadUnixTime() {
    const bool isSameAccount = Preferences::GetText(LastUploadAccountKey) == Account::GetId();
    if (!isSameAccount || HasUnresolvedConflict()) return 0;
    return GetSavedTime(LastCloudSavedTime);
}
int64_t GetLastRestoreUnixTime() { return HasUnresolvedConflict() ? 0 : GetSavedTime(LastCloudLoadedTime); }
void SaveManualUploadTime() {
    Preferences::Set(LastUploadAccountKey, Account::GetId());
    SaveCurrentTime(LastCloudSavedTime);
}
}  // namespace CloudSave
