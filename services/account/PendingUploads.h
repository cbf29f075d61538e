#pragma once
#include "engine/device/Task.h"

// Some of what the player has must not be on this device alone: what he has paid for, the progress for which he has
// linked an account, with which he leaves one, or which he has kept there, and what a server that was put back has
// forgotten. Until the account's copy holds it, an upload is due, and comes unasked.
namespace PendingUploads {

// Something has been paid for: uploads five seconds from now.
Task<> UploadAfterPurchase();
// Uploads now if it is due, because the server was away or the game was closed. Else it sees whether another device has
// stored a copy, so that the player is asked about it before he plays on here.
Task<> UploadIfPending();
// Again and again, from the game's start on, and as he comes back to it.
Task<> RunUploadLoop();
// All that is here has to reach the account, and the player is asked again if something is in the way.
void MarkAsPending();

bool IsPending();
// Counts all that was ever due on this device.
int GetCount();
// The account's copy holds so much of it.
void MarkAsUploaded(int count);

}  // namespace PendingUploads
