#pragma once
#include "content/database/Schema.h"

// Some tables exist twice: X for one half of the players, XB for the other.
enum class ContentVariant { A, B };
// What the setting "ab_difficulty" says: 1 is A, anything else B.
ContentVariant GetContentVariant(const std::string& abDifficulty);

// Fills all tables of Base from the files in a folder. The game must not start with any of the faults it returns.
FileErrors LoadContent(const std::string& folder, ContentVariant variant = ContentVariant::B);
