#include "engine/script/Script.h"
#include "save/Tuning.h"

namespace {
void Tune(ScriptWords& words) {
    std::string name = words.ReadText(), value = words.ReadText();
    bool isTaken = false;
    Tuning().ForEachField([&](const Field& field) {
        if (field.Name == name) isTaken = field.Read(Value(value));
    });
    if (!isTaken) throw ScriptError{name + " cannot be " + value};
}
const ScriptCommand tune("tune NAME VALUE", "changes a tuning value until the app ends: tune TimeBurn 5", Tune);
}  // namespace
