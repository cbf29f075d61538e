#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/ScopedHold.h"
#include "engine/device/Task.h"
#include "save/storage/CloudCopy.h"

// Uploads the player's profile to the server, and restores it from there. No function throws.
namespace CloudSave {

// Asks the server which revision of the cloud save it has, and stores the revision ID on this device. Returns false if
// the server does not respond.
Task<bool> FetchCloudRevision();

enum class UploadResult {
    Done,          // the server has stored the profile
    NeedsConsent,  // the cloud save may contain data that this device lacks, so the player has to decide first
    TooLarge,      // the server rejects uploads of this size
    Failed
};
// Replaces the account's cloud save with the profile. If the cloud save may contain data that this device lacks,
// returns NeedsConsent without replacing the cloud save.
Task<UploadResult> Upload();
// Replaces the account's cloud save even if it comes from another device. Call this function only after the player has
// agreed.
Task<UploadResult> ForceUpload();
// Whether the game still has to warn the player that the profile is too large for the server. While the profile is too
// large, new purchases are stored only on this device.
bool HasPendingSaveSizeWarning();
// Clears the pending size warning, so that the player sees it only once.
void MarkSaveSizeWarningAsShown();

// The account's cloud save, as downloaded from the server.
struct DownloadedSave {
    UserDataCloud Records;  // empty if this version of the game cannot read the cloud save
    DateTime UpdatedAt;
    std::string RevisionId;
    std::string LinkedAccountId;  // the linked account that owns the cloud save; empty for a guest
};
// Downloads the account's cloud save. Returns nullopt if the account has no cloud save or the download fails.
Task<std::optional<DownloadedSave>> Download();

// Set while a dialog asks the player whether to keep the profile or the cloud save.
inline HeldFlag ConflictQuestion;
// Replaces the profile with the cloud save. Returns false, without changes, if the cloud save cannot be read.
bool RestoreFromCloud(const DownloadedSave& cloudSave);
void KeepLocalProgress(const DownloadedSave& rejectedCloudSave);

// The profile can conflict with the account's cloud save in four situations. Several of them can occur at the same
// time, and each has its own effects, so two functions describe them instead of a single state:
//
//                                                 | NeedsConsentToUpload()    | HasUnresolvedConflict()
//     another device has uploaded its progress    | yes                       | yes
//     records of the profile were damaged         | yes                       | no
//     the profile belongs to another player       | no: the upload assigns it | yes
//     a dialog asks the player to choose          | no: uploads fail          | yes

// Whether the game must ask the player before it replaces the account's cloud save, because the cloud save may contain
// data that this device lacks.
bool NeedsConsentToUpload();
// Whether the player may still replace the profile by the cloud save. Until this is decided, the game postpones new
// purchases, because the cloud save would not contain their goods.
bool HasUnresolvedConflict();

// These functions return a time in seconds since 1970. They return 0 if there was no upload or restore, or if the
// player has yet to choose between the profile and the cloud save.
int64_t GetLastUploadUnixTime();
int64_t GetLastRestoreUnixTime();
// Returns when the progress in `cloudSave` was last restored on this device, in seconds since 1970, or 0 if there is no
// such time. This limits how often players can restore a cloud save to repeat a random draw.
int64_t GetRestoreUnixTime(const DownloadedSave& cloudSave);
// Stores the current time as the time of the last upload that the player requested.
void SaveManualUploadTime();

}  // namespace CloudSave

// Posted when the profile cannot be uploaded until the player has decided what to do with the account's cloud save.
EVENT(UploadHeldUp, 1410, const CloudSave::DownloadedSave&)
