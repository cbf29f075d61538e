#pragma once
#include <string>

// Shows a translated term as a toast. Does nothing if the scene has no toast.
void ShowToast(const std::string& term);
