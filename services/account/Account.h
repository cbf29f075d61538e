#pragma once
#include <string>

#include "engine/device/Task.h"

struct UserInfo;

// The account functions that most of the game needs. IAuthenticatorService has the remaining functions. Each device
// gets an account when the game first reaches the server. The player can link it to a sign-in provider such as Google.
namespace Account {

// Signs the player in when the game starts, after the records have been loaded.
Task<> SignInAtStart();
// Waits for a server call, but at most ten seconds. After this time, the call continues in the background.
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

// Whether the player is signed in to a linked account, but another player or a guest owns the progress on this device.
bool HasProgressOfAnotherPlayer();
// Makes the linked account the owner of the progress on this device, and adds the account as an owner of the previous
// owner's payments. Does nothing if the player is not signed in to a linked account.
void AssignProgressToLinkedAccount();
// Called after the player has signed in to a linked account. If the server has lost the player's former account, the
// progress on this device still belongs to that account. In this case, assigns the progress to the new account. The
// game recognizes the former account because both accounts have the same sign-in identity.
void ReclaimProgressOfFormerAccount();

// Records that the server has lost a linked account, so that the player has to link it again.
void MarkAccountAsLostByServer();
// Whether the game still has to tell the player that the server has lost the account.
bool IsLostAccountMessagePending();
// Clears the pending message, so that the player sees it only once. Returns false if no message was pending.
bool ClearLostAccountMessage();

}  // namespace Account
