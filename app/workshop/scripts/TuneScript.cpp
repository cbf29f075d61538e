#include "engine/script/Script.h"
#include "save/Tuning.h"

namespace {
void Tune(ScriptWords& words) {
    std::string name = words.Text(), value = words.Text();
    bool isTaken = false;
    Tuning().EachField([&](const Field& field) {
        if (field.Name == name) isTaken = field.Read(Value(value));
    });
    if (!isTaken) throw ScriptFault{name + " cannot be " + value};
}
const ScriptCommand tune("tune NAME VALUE", "changes a number of play until the app ends: tune TimeBurn 5", Tune);
}  // namespace
