#include "services/account/CloudSave.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "save/AudioManager.h"
#include "save/DatasaveManager.h"
#include "save/Search.h"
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

// A copy takes its times along, so they must be right on both devices. Any answer of the server tells it. False: there
// is none, so it need not be asked for more.
Task<bool> LearnTime() {
    if (!UnbiasedTime::IsInDoubt()) co_return true;
    WebResponse answer = co_await SendToServer(ReadArenaTimeRequest::Call, {}, "");
    co_return answer.ResponseCode != 0;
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

// The copies that this profile may replace unasked: none while the player has yet to choose, as some of it is lost.
std::vector<std::string> Replaceable() {
    return DamagedRecords::HavePlayers() ? std::vector<std::string>() : CloudMarks::Known();
}

// This account's copy brings back nothing that is lost here. Those of other accounts still may.
void ForgetDamage() {
    if (DamagedRecords::HavePlayers()) CloudMarks::ForgetOtherAccounts();
    DamagedRecords::Forget();
}

size_t tooLarge = SIZE_MAX;  // the smallest copy that the server has refused for its size
double fullUntil = 0;        // real time; the server takes no more from this address before
bool hasSizeNews = false;
Reasons sending;  // until the server has answered: it may have that copy, or the one before

std::string Metadata() { return ToMetadata(DatasaveManager::NewUserDataCloud()); }
bool IsKnownToBeTooLarge() { return tooLarge < SIZE_MAX && Metadata().size() >= tooLarge; }

void NoteTaken(const std::string& progress) {
    constexpr int64_t day = 24 * 3600;
    for (const std::string& key : Preferences::Keys(TakenKeys))
        if (StampOf(key) < UnbiasedTime::UtcNow().ToUnixTime() - day) Preferences::Delete(key);
    Stamp(TakenKeys + progress);
}

// By itself the game asks no guest for whom nothing has to be uploaded.
bool MayAsk() { return !Account::LinkedId().empty() || DamagedRecords::HavePlayers() || DueUploads::IsDue(); }

// Of 1.4.2 the 1 and the 4. Whoever changes what is stored raises one of these two numbers.
std::pair<int, int> FirstNumbers(const std::string& version) {
    int first = 0, second = 0;
    std::sscanf(version.c_str(), "%d.%d", &first, &second);
    return {first, second};
}

// His profile as it is takes the place of the copy with that mark.
void ChooseLocal(const std::string& mark) {
    Account::ClaimProgress();
    ForgetDamage();
    CloudMarks::Choose(mark);
}
}  // namespace

namespace CloudSave {
Task<UploadEnd> Upload() {
    if (!co_await LearnTime()) co_return UploadEnd::Failed;
    const int paid = DueUploads::Count();
    UpdateUserMetadataCommand command{Account::Id(), Metadata()};
    const size_t size = command.Metadata.size();
    if (size >= tooLarge) co_return UploadEnd::TooLarge;
    command.Replaces = Replaceable();
    Hold sends = sending.Take();
    auto stored = co_await Ask(std::move(command));
    sends.Release();
    if (stored.ResponseCode == Status::Conflict) {  // he has to hear of the copy that another device has stored
        bool isKnown = co_await MakeWay() == UploadEnd::NeedsConsent;
        co_return isKnown ? UploadEnd::NeedsConsent : UploadEnd::Failed;
    }
    if (stored.ResponseCode == Status::TooLarge) {
        tooLarge = size;
        co_return UploadEnd::TooLarge;
    }
    constexpr double hour = 3600;
    if (stored.ResponseCode == Status::TooOften) fullUntil = Time::Real() + hour;
    if (!stored.IsParsed()) {
        if (InTheWay().empty()) CloudMarks::NoteStored("");  // which one it has is open until it says so
        co_return UploadEnd::Failed;
    }
    DueUploads::NoteHeld(stored.Id, paid);
    if (stored.Id != Account::Id()) co_return UploadEnd::Done;  // he has left it meanwhile
    ForgetDamage();
    Account::ClaimProgress();
    co_return UploadEnd::Done;
}

Task<UploadEnd> Replace() {
    auto stored = co_await Ask(ReadSaveVersionCommand{Account::Id()});
    if (!stored.IsParsed()) co_return UploadEnd::Failed;
    Hold together = Preferences::Together();
    DueUploads::MakeDue();  // also if the game dies before it is uploaded
    CloudMarks::NoteStored(stored.SaveMark);
    ChooseLocal(stored.SaveMark);
    together.Release();
    co_return co_await Upload();
}

Task<UploadEnd> MakeWay(bool asksAgain) {
    const std::string known = CloudMarks::Stored();
    auto stored = co_await Ask(ReadSaveVersionCommand{Account::Id()});
    if (!stored.IsParsed() || stored.Id != Account::Id()) co_return UploadEnd::Failed;
    if (CloudMarks::Stored() != known) co_return co_await MakeWay(asksAgain);  // an upload has been answered meanwhile
    CloudMarks::NoteStored(stored.SaveMark);
    if (InTheWay().empty()) {
        if (Question) co_return UploadEnd::Failed;  // his answer comes first
        if (Account::HasAnothersProgress()) DueUploads::MakeDue();
        Account::ClaimProgress();  // there is nothing to choose from
        co_return UploadEnd::Done;
    }
    if (asksAgain) CloudMarks::ForgetAsked();
    if (asksAgain || (MayAsk() && CloudMarks::Asked() != stored.SaveMark)) {
        std::optional<Stored> copy = co_await Download();
        if (!copy || stored.Id != Account::Id()) co_return UploadEnd::Failed;  // he may have left it meanwhile
        On::UploadHeldUp.Post(*copy);
    }
    co_return UploadEnd::NeedsConsent;
}

Task<UploadEnd> UploadUnasked() {
    UploadEnd way = co_await MakeWay();
    if (way != UploadEnd::Done) co_return way;
    if (IsKnownToBeTooLarge()) co_return UploadEnd::TooLarge;
    if (Time::Real() < fullUntil) co_return UploadEnd::Failed;
    UploadEnd end = co_await Upload();
    hasSizeNews |= end == UploadEnd::TooLarge;
    co_return end;
}

bool HasSizeNews() { return hasSizeNews; }
bool TakeSizeNews() { return std::exchange(hasSizeNews, false); }

Task<std::optional<Stored>> Download() {
    if (!co_await LearnTime()) co_return {};
    const std::string account = Account::LinkedId(), known = CloudMarks::Stored();
    auto stored = co_await Ask(ReadUserMetadataCommand{Account::Id()});
    if (!stored.IsParsed() || stored.Metadata.empty()) co_return {};
    bool isSame = stored.Id == Account::Id() && CloudMarks::Stored() == known;
    if (isSame) CloudMarks::NoteStored(stored.SaveMark);  // else he has left it or uploaded meanwhile
    UserDataCloud copy;
    bool isOfLaterVersion = FirstNumbers(stored.AppVersion) > FirstNumbers(Setting("Version"));
    if (!isOfLaterVersion) copy = FromMetadata(stored.Metadata).value_or(copy);
    co_return Stored{std::move(copy), stored.UpdatedAt, stored.SaveMark, account};
}

bool TakeCopy(const Stored& stored) {
    Hold together = Preferences::Together();
    const int paid = DueUploads::Count();  // what the copy lacks and comes again is due from now on
    bool isLost = Account::LinkedId().empty() && !stored.Account.empty();  // the server has lost his account
    const std::string player = isLost ? stored.Account : Account::LinkedId();
    if (!DatasaveManager::OverwriteCurrentUserData(stored.Copy, player)) return false;
    if (isLost) Account::PlayOnWithout(player);
    if (stored.Mark == CloudMarks::Stored() && !sending) {
        DueUploads::NoteHeld(Account::Id(), paid);
        CloudMarks::Confirm(stored.Mark);
    } else {
        DueUploads::MakeDue();  // since he was asked, this device has stored another one, or the server has lost it
    }
    Save::General.IsQuitWhilePlayingPvP = false;  // the copy may stem from the middle of a battle that he did not leave
    DatasaveManager::Write();
    CloudMarks::ForgetOtherAccounts();
    CloudMarks::Choose(stored.Mark);
    NoteTaken(Save::General.Progress);
    Stamp(LastCloudLoadedTime);
    AudioManager::Begin();
    return true;
}

void KeepLocal(const Stored& stored) {
    Hold together = Preferences::Together();
    if (HasToChoose()) DueUploads::MakeDue();  // else the copy stays as it is until the next upload
    ChooseLocal(stored.Mark);
    Stamp(LastCloudLoadedTime);
}

std::string InTheWay() {
    const std::string mark = CloudMarks::Stored();
    return Holds(Replaceable(), mark) ? "" : mark;
}

// A copy of his own is in the way if part of his profile is lost. What he buys then is in no danger.
bool HasToChoose() {
    const std::string mark = CloudMarks::Stored();
    bool isAnothers = !mark.empty() && !Holds(CloudMarks::Known(), mark);
    return isAnothers || Account::HasAnothersProgress();
}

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
