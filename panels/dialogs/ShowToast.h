#pragma once
#include <string>

// Says a term in passing, on the toast of the current scene; nothing where there is none.
void ShowToast(const std::string& term);
