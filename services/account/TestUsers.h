#pragma once
#include "services/account/Providers.h"

// Stands in for a provider's sign-in: shows some test persons over everything else, and ends when the player has picked
// one or has cancelled.
Task<AuthResult> ChooseTestUser(AuthProvider provider);
