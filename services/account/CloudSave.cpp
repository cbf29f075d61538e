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
#include "server/Call.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "services/account/Commands.h"
#include "services/account/DueUploads.h"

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
    bool isNumber = Value(Preferences::Text(key)).ToInteger(seconds);
    return isNumber && seconds > 0 && seconds <= UnbiasedTime::UtcNow().ToUnixTime() ? seconds : 0;
}

size_t tooLarge = SIZE_MAX;  // the smallest copy that the server has refused for its size
bool hasSizeNews = false;
double fullUntil = 0;  // real time; the server takes no more from this address before

void NoteTaken(const std::string& progress) {
    constexpr int64_t day = 24 * 3600;
    for (const std::string& key : Preferences::Keys(TakenKeys))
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
    Account::ClaimProgress();
    if (DamagedRecords::HavePlayers()) CloudMarks::BeginBranch();
    DamagedRecords::Forget();
}

// He has decided against the copy with this mark. Unless it is in the way it stays as it is until the next upload.
void ChooseProfile(const std::string& mark) {
    if (!CloudSave::InTheWay().empty()) DueUploads::MakeDue();
    KeepProfile();
    CloudMarks::Decide(mark);
}
}  // namespace

namespace CloudSave {
Task<bool> Look() {
    auto stored = co_await Ask(ReadSaveVersionCommand{Account::Id()});
    if (!stored.IsParsed() || stored.Id != Account::Id()) co_return false;
    CloudMarks::NoteStored(stored.Id, stored.SaveMark);
    co_return true;
}

Task<UploadEnd> Upload() {
    if (!co_await Look()) co_return UploadEnd::Failed;
    if (!InTheWay().empty()) co_return UploadEnd::NeedsConsent;
    if (Question) co_return UploadEnd::Failed;  // his answer comes first
    KeepProfile();
    const int due = DueUploads::Count();
    UpdateUserMetadataCommand command{Account::Id(), ToMetadata(DatasaveManager::NewUserDataCloud()),
                                      CloudMarks::Stored()};
    const size_t size = command.Metadata.size();
    if (size >= tooLarge) co_return UploadEnd::TooLarge;
    if (Time::Real() < fullUntil) co_return UploadEnd::Failed;
    auto stored = co_await Ask(std::move(command));
    if (stored.ResponseCode == Status::TooLarge) {
        tooLarge = size;
        hasSizeNews = true;
        co_return UploadEnd::TooLarge;
    }
    constexpr double hour = 3600;
    if (stored.ResponseCode == Status::TooOften) fullUntil = Time::Real() + hour;
    if (!stored.IsParsed()) co_return UploadEnd::Failed;
    CloudMarks::NoteStored(stored.Id, stored.SaveMark);
    if (stored.Id == Account::Id()) DueUploads::NoteHeld(due);  // else he has left it meanwhile
    co_return UploadEnd::Done;
}

Task<UploadEnd> Replace() {
    Hold together = Preferences::Together();
    ChooseProfile(CloudMarks::Stored());
    together.Release();
    return Upload();
}

bool HasSizeNews() { return hasSizeNews; }
bool TakeSizeNews() { return std::exchange(hasSizeNews, false); }

Task<std::optional<Stored>> Download() {
    const std::string account = Account::LinkedId();
    auto stored = co_await Ask(ReadUserMetadataCommand{Account::Id()});
    if (!stored.IsParsed() || stored.Metadata.empty()) co_return {};
    CloudMarks::NoteStored(stored.Id, stored.SaveMark);
    UserDataCloud copy;
    bool isOfLaterVersion = FirstNumbers(stored.AppVersion) > FirstNumbers(Setting("Version"));
    if (!isOfLaterVersion) copy = FromMetadata(stored.Metadata).value_or(copy);
    co_return Stored{std::move(copy), stored.UpdatedAt, stored.SaveMark, account};
}

bool TakeCopy(const Stored& stored) {
    Hold together = Preferences::Together();
    const int due = DueUploads::Count();  // what the copy lacks and comes again is due from now on
    if (!DatasaveManager::OverwriteCurrentUserData(stored.Copy, stored.Account)) return false;
    // Since he was asked, this device may have stored another one, or the server may have lost it.
    if (stored.Mark == CloudMarks::Stored()) DueUploads::NoteHeld(due);
    else DueUploads::MakeDue();
    Save::General.IsQuitWhilePlayingPvP = false;  // the copy may stem from the middle of a battle that he did not leave
    DatasaveManager::Write();
    CloudMarks::BeginBranch(CloudMarks::Stored());
    NoteTaken(Save::General.Progress);
    Stamp(LastCloudLoadedTime);
    AudioManager::Begin();
    return true;
}

void KeepLocal(const Stored& stored) {
    Hold together = Preferences::Together();
    ChooseProfile(stored.Mark);
    Stamp(LastCloudLoadedTime);
}

// While part of his profile is lost, a copy of his own is in the way, too. What he buys then is in no danger.
std::string InTheWay() {
    const std::string mark = CloudMarks::Stored();
    return DamagedRecords::HavePlayers() || !CloudMarks::IsKnown(mark) ? mark : "";
}

bool HasToChoose() { return Question || !CloudMarks::IsKnown(CloudMarks::Stored()) || Account::HasAnothersProgress(); }

int64_t TakenTime(const Stored& stored) { return StampOf(TakenKeys + ProgressOf(stored.Copy)); }

int64_t LastSavedTime() {
    bool isHis = Preferences::Text(SavedAccountKey) == Account::Id();
    return isHis && !HasToChoose() ? StampOf(LastCloudSavedTime) : 0;
}
int64_t LastLoadedTime() { return HasToChoose() ? 0 : StampOf(LastCloudLoadedTime); }
void StampSaved() {
    Preferences::Set(SavedAccountKey, Account::Id());
    Stamp(LastCloudSavedTime);
}
}  // namespace CloudSave
