#pragma once

// Which of the account's cloud copies this device knows. It keeps a device from replacing, unasked, a copy that another
// one has made.
namespace CloudVersion {

// This device has stored that copy.
void Stored(int version);
// It has fetched that copy. If it is another one than it knew, the player has yet to choose between the two.
void Fetched(int version);
// He has chosen.
void Settle();
// The device belongs to another account now.
void Forget();

// Whether a copy of that version may be replaced without asking.
bool MayReplace(int version);

}  // namespace CloudVersion
