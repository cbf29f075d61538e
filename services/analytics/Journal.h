#pragma once
#include <string>

#include "engine/base/Value.h"

// What the stand-ins for the services of others are told, in the place of telling anybody: journal.jsonl in the
// profile's folder, one line each. Never a secret. When it has grown large it becomes journal.old.jsonl.
namespace Journal {

// {"to":"Analytics","what":"ad_impression","value":0.02}
void Write(const std::string& service, const std::string& event, const Value::Map& details = {});
// Its lines, the oldest first.
std::vector<std::string> ReadLines();

}  // namespace Journal
