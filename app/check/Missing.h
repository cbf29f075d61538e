#pragma once
#include "content/Need.h"
#include "content/Schema.h"

// A fault for each thing that is needed and not there, unless a line of the file `toCome` says "KIND NAME". A line for
// something that is there, or that nothing needs, is a fault too: the list only ever gets shorter.
Faults FindMissing(const std::vector<Need>& needs, const std::string& toCome);
