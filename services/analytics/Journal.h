#pragma once
#include <string>

#include "engine/base/Value.h"

// Records all calls to simulated external services, such as ads and analytics, in journal.jsonl in the profile's
// folder. Secrets are never recorded. A file of more than 1 MB is renamed to journal.old.jsonl.
namespace Journal {

// Appends a line such as {"to":"Analytics","what":"ad_impression","value":0.02}.
void Write(const std::string& service, const std::string& event, const Value::Map& details = {});
// Returns all lines of the current file, oldest first.
std::vector<std::string> ReadLines();

}  // namespace Journal
