#pragma once
#include "engine/device/Task.h"

// Uploads important changes automatically, such as purchases, so that the player does not lose them with the device. An
// upload is pending until the account's cloud save contains these changes.
namespace PendingUploads {

// Uploads the profile five seconds after a purchase.
Task<> UploadAfterPurchase();
// Uploads the profile if an upload is pending. Otherwise only checks whether another device has changed the cloud save.
// If this is the case, asks the player to choose between the cloud save and the profile.
Task<> SyncWithCloud();
// Uploads pending changes regularly while the game runs, and whenever the player returns to it.
Task<> RunUploadLoop();
// Requests an upload of the whole profile. If the account has a cloud save from another device, the game first asks the
// player which of them to keep, even if the player was asked before.
void RequestUpload();

bool IsUploadPending();
// Returns the total number of upload requests on this device.
int GetUploadRequestCount();
// Records that the cloud save contains the changes of the first `requestCount` upload requests. `requestCount` is the
// result of GetUploadRequestCount() when the upload started.
void MarkRequestsAsUploaded(int requestCount);

}  // namespace PendingUploads
