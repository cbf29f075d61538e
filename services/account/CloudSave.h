#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/Hold.h"
#include "engine/device/Task.h"
#include "save/storage/CloudCopy.h"

// The way of the player's profile to the server and back. Nothing here throws.
namespace CloudSave {

// Asks the server which copy the account has, and changes nothing else. False: no answer.
Task<bool> FetchStoredVersion();

enum class UploadResult {
    Done,          // the server has confirmed it
    NeedsConsent,  // the account's copy may hold what this device does not have: the player has not decided about it,
                   // or part of his profile is lost
    TooLarge,      // for the server
    Failed
};
// Stores the profile in the place of the account's copy, unless that is in the way. The progress becomes the account's.
Task<UploadResult> Upload();
// The same whatever that copy holds: the player has agreed.
Task<UploadResult> UploadAndReplace();
// The server has refused a copy for its size, so that what he buys is on this device alone, and he still has to be
// told.
bool HasSizeWarning();
// The same; true once.
bool TakeSizeWarning();

// The account's copy, as the server has it.
struct StoredSave {
    UserDataCloud Copy;  // empty: this version of the game cannot read it
    DateTime UpdatedAt;
    std::string Mark;
    std::string Account;  // the linked one that has it; none: a guest's
};
// Nothing if there is none, or it cannot be had.
Task<std::optional<StoredSave>> Download();

// Lasts while the player is being asked which of the two stays. What he has paid for comes after that.
inline HeldFlag ConflictQuestion;
// The player's choice between the two. False: the copy cannot be read, and nothing has changed.
bool RestoreFromCloud(const StoredSave& stored);
void KeepLocal(const StoredSave& stored);
// The mark of the account's copy if nothing may replace that unasked, as it may hold what this device does not have;
// else none.
std::string GetConflictingMark();
// He can buy nothing yet: he is being asked which one stays, or he has not said it, though the account holds another
// progress, or another device has stored a later one.
bool HasUnresolvedConflict();

// When the player last uploaded to this account, and last chose on this device: seconds since 1970; 0: never, or he has
// to choose now. Were the second one the account's too, a thief with many accounts could draw and restore again and
// again.
int64_t GetLastUploadTime();
int64_t GetLastRestoreTime();
// When a copy of the same progress was last taken here: with it he could draw and restore again and again.
int64_t GetRestoreTime(const StoredSave& stored);
// An upload that he has asked for is done.
void SaveUploadTime();

}  // namespace CloudSave

// The profile cannot be uploaded unasked: this is the account's copy, about which the player has yet to decide.
EVENT(UploadHeldUp, 1410, const CloudSave::StoredSave&)
