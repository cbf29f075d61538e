#include "engine/script/Script.h"
#include "save/Tuning.h"

namespace {
void SetTuningValue(ScriptWords& words) {
    const std::string name = words.ReadNextText();
    const std::string value = words.ReadNextText();
    bool isChanged = false;
    Tuning().ForEachField([&](const Field& field) {
        if (field.Name == name) isChanged = field.SetValue(Value(value));
    });
    if (!isChanged) throw ScriptError{name + " cannot be set to " + value};
}
const ScriptCommand tune("tune NAME VALUE", "changes a tuning value until the app ends: tune TimeBurn 5",
                         SetTuningValue);
}  // namespace
