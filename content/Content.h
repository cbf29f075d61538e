#pragma once
#include "content/database/Schema.h"

// Selects the tables for an A/B test. Some tables have a second version for variant B, which has the suffix "B" in its
// name.
enum class AbTestVariant { A, B };
// Returns the variant for the setting "ab_difficulty": A for "1", and B for all other texts.
AbTestVariant GetContentVariant(const std::string& abTestGroup);

// Returns the name of the table that a variant uses instead of `baseName`. For example, variant B uses "EnemyB" instead
// of "Enemy". Returns `baseName` if the schema contains no such table.
std::string GetTableName(const std::string& baseName, const Schema& schema, AbTestVariant variant);

// Loads all tables of `Base` from the files in a folder. Returns all errors. The game must not start if there are any.
FileErrors LoadContent(const std::string& folder, AbTestVariant variant = AbTestVariant::B);
