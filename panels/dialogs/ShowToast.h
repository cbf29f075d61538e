#pragma once
#include <string>

// Shows the translation of `term` as a toast. Does nothing if the scene has no toast.
void ShowToast(const std::string& term);
