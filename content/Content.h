#pragma once
#include "content/database/Schema.h"

// Selects the tables for an A/B test. Some tables have a second version for variant B, whose name ends with "B".
enum class ContentVariant { A, B };
// Returns the variant for the setting "ab_difficulty": "1" is A, and everything else is B.
ContentVariant GetContentVariant(const std::string& abDifficulty);

// Loads all tables of Base from the files in a folder. Returns all errors; the game must not start if there are any.
FileErrors LoadContent(const std::string& folder, ContentVariant variant = ContentVariant::B);
