#pragma once
#include "services/account/AuthenticatorService.h"

// Changes of the player's account. Both functions continue in the background, and show a spinner until they have
// finished.
namespace AccountChange {

// Links the account to a sign-in provider. If the provider already belongs to another account of the player, switches
// to this account.
void LinkProvider(AuthProvider provider);
void SignOut();

}  // namespace AccountChange
