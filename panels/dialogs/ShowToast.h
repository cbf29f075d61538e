#pragma once
#include <string>

// Tells the player why the game refuses an action: shows the translation of `translationKey` as a toast, and plays the
// sound of a refusal. Does nothing if the scene has no toast.
void ShowToast(const std::string& translationKey);
// Shows a toast without a sound, for news and for confirmations.
void ShowNotice(const std::string& translationKey);
