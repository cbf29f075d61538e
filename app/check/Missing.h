#pragma once
#include "content/check/Need.h"
#include "content/database/Schema.h"

inline constexpr const char* ToComeList = "assets/to-come.txt";

// Whether an error of the log only says that a scene of that list is not there.
bool IsAboutSceneToCome(const std::string& error);

// A fault for each thing that is needed and not there, unless a line of the file `toCome` says "KIND NAME". A line for
// something that is there, or that nothing needs, is a fault too: the list only ever gets shorter.
Faults FindMissing(const std::vector<Need>& needs, const std::string& toCome);
