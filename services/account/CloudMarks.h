#pragma once
#include <string>

// Each cloud copy bears a mark: the name of the branch that has stored it, which is one profile as it goes on on one
// device, and the time. So a device knows its own copies, also those whose answers were lost, and the player is asked
// before any other is replaced.
namespace CloudMarks {

// For the copy that is about to be sent.
std::string CreateMark();
// The one of the copy that the signed-in account has on the server, as this device heard it last; none if it has none.
std::string GetStoredMark();
void SetStoredMark(const std::string& account, const std::string& mark);
// A copy with this mark may be replaced unasked: it is of this branch, or the player has decided about it last.
bool CanReplace(const std::string& mark);
// He has chosen between the copy with this mark and his profile.
void MarkAsDecided(const std::string& mark);
// Another profile takes the place of the one that this branch has stored. Of the copies there are it knows this one.
void StartBranch(const std::string& knownMark = "");
// The device is in a linked account now; isOther: it was in another account before. If somebody else's linked one was
// here since he left it, he is asked before what was made of the progress meanwhile replaces his copy.
void HandleAccountChange(bool isDifferentAccount);

}  // namespace CloudMarks
