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
const std::string SavedAccountKey = "LastCloudSavedAccount";  // whose copy that was
const std::string TakenKeys = "LastCloudLoadedTime/";         // when a copy of each progress was taken

// What the server answers to a command; a failure where that makes no sense.
template <class C>
Task<typename C::Response> Ask(C command) {
    typename C::Response response;
    try {
        response = co_await Execute(std::move(command));
        if (response.IsParsed() && response.Id.empty()) response.ResponseCode = 0;
    } catch (const std::exception& e) {
        Log(std::string("[CloudSave] ") + e.what());
    }
    co_return response;
}

void Stamp(const std::string& key) {
    Preferences::Set(key, std::to_string(UnbiasedTime::UtcNow().ToUnixTime()));
    Preferences::Flush();
}

// One that makes no sense, or that a wrong clock has put ahead, counts as never.
int64_t StampOf(const std::string& key) {
    int64_t seconds = 0;
    bool isNumber = Value(Preferences::GetText(key)).ToInteger(seconds);
    return isNumber && seconds > 0 && seconds <= UnbiasedTime::UtcNow().ToUnixTime() ? seconds : 0;
}

size_t tooLarge = SIZE_MAX;  // the smallest copy that the server has refused for its size
bool hasSizeNews = false;
double fullUntil = 0;  // real time; the server takes no more from this address before

void NoteTaken(const std::string& progress) {
    constexpr int64_t day = 24 * 3600;
    for (const std::string& key : Preferences::GetKeys(TakenKeys))
        if (StampOf(key) < UnbiasedTime::UtcNow().ToUnixTime() - day) Preferences::Delete(key);
    Stamp(TakenKeys + progress);
}

// Of 1.4.2 the 1 and the 4. Whoever changes what is stored raises one of these two numbers.
std::pair<int, int> FirstNumbers(const std::string& version) {
    int first = 0, second = 0;
    std::sscanf(version.c_str(), "%d.%d", &first, &second);
    return {first, second};
}

// The profile as it is belongs to the account from now on. What is lost here may still be in other accounts' copies.
void KeepProfile() {
    Account::AssignProgressToAccount();
    if (DamagedRecords::HasPlayerRecords()) CloudMarks::StartBranch();
    DamagedRecords::Clear();
}

// He has decided against the copy with this mark. Unless it is in the way it stays as it is until the next upload.
void ChooseProfile(const std::string& mark) {
    if (!CloudSave::GetConflictingMark().empty()) PendingUploads::MarkAsPending();
    KeepProfile();
    CloudMarks::MarkAsDecided(mark);
}
}  // namespace

namespace CloudSave {
Task<bool> FetchStoredVersion() {
    auto stored = co_await Ask(ReadSaveVersionCommand{Account::GetId()});
    if (!stored.IsParsed() || stored.Id != Account::GetId()) co_return false;
    CloudMarks::SetStoredMark(stored.Id, stored.SaveMark);
    co_return true;
}

Task<UploadResult> Upload() {
    if (!co_await FetchStoredVersion()) co_return UploadResult::Failed;
    if (!GetConflictingMark().empty()) co_return UploadResult::NeedsConsent;
    if (ConflictQuestion) co_return UploadResult::Failed;  // his answer comes first
    KeepProfile();
    const int due = PendingUploads::GetCount();
    UpdateUserMetadataCommand command{Account::GetId(), ToMetadata(DatasaveManager::NewUserDataCloud()),
                                      CloudMarks::GetStoredMark()};
    const size_t size = command.Metadata.size();
    if (size >= tooLarge) co_return UploadResult::TooLarge;
    if (Time::RealNow() < fullUntil) co_return UploadResult::Failed;
    auto stored = co_await Ask(std::move(command));
    if (stored.ResponseCode == HttpStatus::TooLarge) {
        tooLarge = size;
        hasSizeNews = true;
        co_return UploadResult::TooLarge;
    }
    constexpr double hour = 3600;
    if (stored.ResponseCode == HttpStatus::TooOften) fullUntil = Time::RealNow() + hour;
    if (!stored.IsParsed()) co_return UploadResult::Failed;
    CloudMarks::SetStoredMark(stored.Id, stored.SaveMark);
    if (stored.Id == Account::GetId()) PendingUploads::MarkAsUploaded(due);  // else he has left it meanwhile
    co_return UploadResult::Done;
}

Task<UploadResult> UploadAndReplace() {
    Hold together = Preferences::BeginTransaction();
    ChooseProfile(CloudMarks::GetStoredMark());
    together.Release();
    return Upload();
}

bool HasSizeWarning() { return hasSizeNews; }
bool TakeSizeWarning() { return std::exchange(hasSizeNews, false); }

Task<std::optional<StoredSave>> Download() {
    const std::string account = Account::GetLinkedId();
    auto stored = co_await Ask(ReadUserMetadataCommand{Account::GetId()});
    if (!stored.IsParsed() || stored.Metadata.empty()) co_return {};
    CloudMarks::SetStoredMark(stored.Id, stored.SaveMark);
    UserDataCloud copy;
    bool isOfLaterVersion = FirstNumbers(stored.AppVersion) > FirstNumbers(GetSetting("Version"));
    if (!isOfLaterVersion) copy = FromMetadata(stored.Metadata).value_or(copy);
    co_return StoredSave{std::move(copy), stored.UpdatedAt, stored.SaveMark, account};
}

bool RestoreFromCloud(const StoredSave& stored) {
    Hold together = Preferences::BeginTransaction();
    const int due = PendingUploads::GetCount();  // what the copy lacks and comes again is due from now on
    if (!DatasaveManager::OverwriteCurrentUserData(stored.Copy, stored.Account)) return false;
    // Since he was asked, this device may have stored another one, or the server may have lost it.
    if (stored.Mark == CloudMarks::GetStoredMark()) PendingUploads::MarkAsUploaded(due);
    else PendingUploads::MarkAsPending();
    Save::General.IsQuitWhilePlayingPvP = false;  // the copy may stem from the middle of a battle that he did not leave
    DatasaveManager::WriteNow();
    CloudMarks::StartBranch(CloudMarks::GetStoredMark());
    NoteTaken(Save::General.Progress);
    Stamp(LastCloudLoadedTime);
    AudioManager::ApplySavedVolumes();
    return true;
}

void KeepLocal(const StoredSave& stored) {
    Hold together = Preferences::BeginTransaction();
    ChooseProfile(stored.Mark);
    Stamp(LastCloudLoadedTime);
}

// While part of his profile is lost, a copy of his own is in the way, too. What he buys then is in no danger.
std::string GetConflictingMark() {
    const std::string mark = CloudMarks::GetStoredMark();
    return DamagedRecords::HasPlayerRecords() || !CloudMarks::CanReplace(mark) ? mark : "";
}

bool HasUnresolvedConflict() {
    return ConflictQuestion || !CloudMarks::CanReplace(CloudMarks::GetStoredMark()) ||
           Account::HasProgressOfAnotherPlayer();
}

int64_t GetRestoreTime(const StoredSave& stored) { return StampOf(TakenKeys + GetProgressId(stored.Copy)); }

int64_t GetLastUploadTime() {
    bool isHis = Preferences::GetText(SavedAccountKey) == Account::GetId();
    return isHis && !HasUnresolvedConflict() ? StampOf(LastCloudSavedTime) : 0;
}
int64_t GetLastRestoreTime() { return HasUnresolvedConflict() ? 0 : StampOf(LastCloudLoadedTime); }
void SaveUploadTime() {
    Preferences::Set(SavedAccountKey, Account::GetId());
    Stamp(LastCloudSavedTime);
}
}  // namespace CloudSave
