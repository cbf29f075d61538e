#pragma once
#include "engine/device/Task.h"

// Uploads important changes automatically, so that they are not only on this device: purchases, the progress when the
// player links or leaves an account or decides to keep it, and data that a restored server has lost. An upload is
// pending until the account's cloud save contains these changes.
namespace PendingUploads {

// Uploads the profile five seconds after a purchase.
Task<> UploadAfterPurchase();
// Uploads the profile if an upload is pending. Otherwise checks whether another device has uploaded a cloud save, and
// asks the player to choose between it and the profile.
Task<> UploadIfPending();
// Uploads pending changes regularly while the game runs, and whenever the player returns to it.
Task<> RunUploadLoop();
// Requests an upload of the whole profile. If a cloud save blocks the upload, the game asks the player again.
void MarkAsPending();

bool IsPending();
// Returns the total number of upload requests on this device.
int GetCount();
// Records that the cloud save contains the changes of the first `count` upload requests.
void MarkAsUploaded(int count);

}  // namespace PendingUploads
