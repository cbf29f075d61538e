#pragma once
#include "engine/device/Task.h"

// Some of what the player has must not be on this device alone: what he has paid for, the progress for which he has
// linked an account, and what a server that was put back has forgotten. Until the account's copy holds it, an upload is
// due, and comes unasked. It is due as well where he has yet to choose which progress stays: so he is asked.
namespace DueUploads {

// Something has been paid for: uploads five seconds from now.
Task<> AfterPurchase();
// Uploads now if it is due, because the server was away or the game was closed.
Task<> Try();
// Again and again, from the game's start on.
Task<> Keep();
// He has linked that account with one more identity, and thinks his progress safe there: it is due.
void NoteLinked(const std::string& account);

bool IsDue();
// Counts all that was ever due on this device.
int Count();
// That account's copy holds so much of it.
void NoteHeld(const std::string& account, int count);

}  // namespace DueUploads
