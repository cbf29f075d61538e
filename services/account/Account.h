#pragma once
#include <string>

#include "engine/device/Task.h"

struct UserInfo;

// The account functions that most of the game needs. IAuthenticatorService has the remaining functions.
namespace Account {

// Signs the player in when the game starts, after the records have been loaded.
Task<> SignInAtStart();
// Waits until a server call is done, but at most ten seconds. The call then continues in the background.
Task<> WaitForServerCall(Task<> serverCall);

// Signs the player in if necessary, for example because the game started offline. Returns whether the player is signed
// in.
Task<bool> EnsureSignedIn();
bool IsSignedIn();
// Returns the ID that the server and other players know, or an empty string if the player is signed out.
std::string GetId();
// Returns the account's ID if the player has linked the account to a sign-in provider, otherwise an empty string.
// Players can open only linked accounts on other devices.
std::string GetLinkedAccountId();
// Returns nullptr if the player is signed out.
UserInfo* GetUser();
// Returns a short hash of each linked identity. An identity has the same hash on all devices and in all accounts.
std::vector<std::string> GetLoginIdentityHashes();

// Whether the player is signed in to a linked account but the progress on this device does not belong to it.
bool HasProgressOfAnotherPlayer();
// Assigns the progress on this device and its payments to the linked account, if the player is signed in to one.
void AssignProgressToLinkedAccount();
// Called after the player has signed in to a linked account. If the progress on this device belonged to a former
// account with the same identity, assigns it to the new account. This happens if the server has lost the former
// account.
void ReclaimProgressOfFormerAccount();

// Records that the server has lost a linked account, so that the player has to link it again.
void MarkAccountAsLostByServer();
// Whether the game has yet to tell the player that the server has lost the account.
bool IsLostAccountMessagePending();
// Returns the same as IsLostAccountMessagePending(), and then clears the flag, so that the game tells the player only
// once.
bool ClearLostAccountMessage();

}  // namespace Account
