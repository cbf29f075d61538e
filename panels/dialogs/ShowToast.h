#pragma once
#include <string>

// Shows the translation of `translationKey` as a toast. Does nothing if the scene has no toast.
void ShowToast(const std::string& translationKey);
