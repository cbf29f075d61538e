#pragma once
#include "services/account/Providers.h"

// Simulates the sign-in of a provider: shows a list of test users above all other screens, and waits until the player
// chooses a user or cancels.
Task<AuthResult> PromptForTestUser(AuthProvider provider);
