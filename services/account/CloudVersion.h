#pragma once
#include <string>

// What the server says of an account's cloud copy. The version counts copies, and counts the same again once an older
// database was put back; the mark never comes twice. A server may have none, or draw its own.
struct CloudCopyVersion {
    int SaveVersion = 0;
    std::string SaveMark;
};

// Which of the account's cloud copies this device knows. It keeps a device from replacing, unasked, a copy that another
// one has made.
namespace CloudVersion {

// For the copy that this device is about to send: it will know that one again, even if the server's answer is lost.
std::string NewMark();
// This device has stored that copy.
void Stored(const CloudCopyVersion& copy);
// It has fetched that copy. If it did not know it, the player has yet to choose between the two.
void Fetched(const CloudCopyVersion& copy);
// He has chosen.
void Settle();
// The device belongs to another account now.
void Forget();

// Whether that copy may be replaced without asking: what is on this device came later, and none of it is lost.
bool MayReplace(const CloudCopyVersion& copy);
// Whether it is the last one that this device has known. If it is not, but may be replaced, the server has lost those
// that followed.
bool IsLatest(const CloudCopyVersion& copy);

}  // namespace CloudVersion
