#pragma once
#include <string>

#include "engine/device/Task.h"

struct UserInfo;

// What most of the game needs of the player's account; IAuthenticatorService has the rest.
namespace Account {

// Signs in at the game's start, once the records are loaded.
Task<> SignInAtStart();
// Waits for a call to the server, for ten seconds at the most. An answer that comes later still counts.
Task<> WaitWithTimeout(Task<> task);

// Whether he is signed in, or can be now: the game may have started without a connection.
Task<bool> EnsureSignedIn();
bool IsSignedIn();
// What the server and other players know him by; empty while he is signed out.
std::string GetId();
// The same; empty as well unless he has linked it, as only then he can come back to it.
std::string GetLinkedId();
// Nothing while he is signed out.
UserInfo* GetUser();
// One for each identity that he has linked. They are the same on all his devices, and in a new account as well, should
// the server lose this one.
std::vector<std::string> GetIdentityHashes();

// He is in a linked account, and the progress on this device is another player's.
bool HasProgressOfAnotherPlayer();
// The progress on this device is his linked account's from now on.
void AssignProgressToAccount();
// He has signed in to a linked account. What he has left on this device is his again, also if he has linked his
// identity anew, as the server had lost his account. In another one's progress he has yet to choose which one stays, if
// his account has any.
void HandleReturnToAccount();

// Notes that the server has lost an account that was linked: the player has to link it again.
void MarkAccountAsLost();
// Whether he still has to be told of that.
bool IsAccountLost();
// The same; true once.
bool TakeAccountLostNotice();

}  // namespace Account
