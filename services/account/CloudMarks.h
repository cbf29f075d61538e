#pragma once
#include <string>
#include <vector>

// Each cloud copy bears a mark that never comes twice. The server takes a new copy from this device only in the place
// of one whose mark the device knows: so what another device has stored is never replaced unasked. Each account has
// marks of its own, which wait for it while the device belongs to another one.
namespace CloudMarks {

// For the copy that is about to be sent. It is known from now on, even if the server's answer is lost.
std::string New();
// The server has the copy with this mark, which this device has sent or taken.
void Confirm(const std::string& mark);
// The server does not have the copy with this mark.
void Forget(const std::string& mark);
// The player has chosen between the copy with this mark, whoever stored it, and his profile.
void Choose(const std::string& mark);
// The copy about which he was asked last since the game began. He is not asked again by itself before the next start,
// unless it is forgotten.
std::string Asked();
void NoteAsked(const std::string& mark);
void ForgetAsked();
// The copy that the server has, as it last said; none if it has none, or while it has not answered to an upload.
std::string Stored();
void NoteStored(const std::string& mark);
// Those of the copies that this device has sent or taken, and of the one about which the player has decided last.
std::vector<std::string> Known();
// The device is in a linked account now; isOther: it was in another account before. Whatever the player has left open,
// he is asked anew. If he comes back after somebody else's linked account was here, he is asked before what was made of
// the progress meanwhile replaces his copy.
void Enter(bool isOther);
// Another profile has taken the place of the one that the other accounts' copies hold: they may be all that is left of
// it.
void ForgetOtherAccounts();

}  // namespace CloudMarks
