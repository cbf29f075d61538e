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
// Replaces the account's cloud save with the profile. Does not replace it, and returns NeedsConsent, if it may contain
// data that this device lacks.
Task<UploadResult> Upload();
// Replaces the account's cloud save even if it comes from another device. Call it only after the player has agreed.
Task<UploadResult> ForceUpload();
// Whether a warning to the player is due: the server has rejected the profile because of its size. While the profile is
// too large, new purchases are stored only on this device.
bool HasPendingSaveSizeWarning();
// Clears the flag, so that the game warns the player only once.
void MarkSaveSizeWarningAsShown();

// The account's cloud save, as downloaded from the server.
struct DownloadedSave {
    UserDataCloud Records;  // empty if this version of the game cannot read it
    DateTime UpdatedAt;
    std::string RevisionId;
    std::string LinkedAccountId;  // the linked account that owns it; empty for a guest
};
// Downloads the account's cloud save. Returns nullopt if there is none or the download fails.
Task<std::optional<DownloadedSave>> Download();

// Held while the player chooses between the profile and the cloud save. The game grants no payments until the player
// has chosen.
inline HeldFlag ConflictQuestion;
// Replaces the profile with the cloud save. Returns false, without changes, if the cloud save cannot be read.
bool RestoreFromCloud(const DownloadedSave& cloudSave);
void KeepLocalProgress(const DownloadedSave& rejectedCloudSave);
// Returns the revision ID of the account's cloud save if the game must ask the player before it replaces this cloud
// save. This is the case if the cloud save may contain data that this device lacks. Otherwise returns an empty string.
std::string GetConflictingRevisionId();
// Whether the player has yet to choose between the profile and the account's cloud save.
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
