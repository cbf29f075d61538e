#pragma once
#include <map>
#include <string>

#include "content/database/Schema.h"

// Adds an error for each feature that the code supports but that players cannot reach, because no table row uses the
// feature. Features are rewards, currencies, stats, star bonuses, and ways to get a hero or pet.
void ReportUnreachableFeatures(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors);
