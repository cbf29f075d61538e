#include "save/Tuning.h"

#include "framework/Settings.h"

namespace {
GameConfig tuning;

void Read(const std::string& file, const std::map<std::string_view, Field>& fields, std::vector<Fault>& faults) {
    auto lines = ReadSettings(file);
    if (!lines) return faults.push_back({file, 0, "this file cannot be read"});
    for (auto& [number, name, value] : *lines) {
        auto field = fields.find(name);
        if (field == fields.end()) faults.push_back({file, number, "there is no value " + name});
        else if (!field->second.Read(Value(value)))
            faults.push_back({file, number, name + " is a " + field->second.Type->Name + ", not \"" + value + "\""});
    }
}
}  // namespace

const GameConfig& Tuning() { return tuning; }

std::vector<Fault> LoadTuning(ContentVariant variant, const std::string& folder) {
    tuning = GameConfig();
    std::map<std::string_view, Field> fields;
    tuning.EachField([&](const Field& f) { fields.emplace(f.Name, f); });

    std::vector<Fault> faults;
    Read(folder + "/GameConfig.txt", fields, faults);
    if (variant == ContentVariant::B) Read(folder + "/GameConfigB.txt", fields, faults);
    return faults;
}

void GameConfig::EachField(const FieldVisitor& visit) const {
#define VALUE(Type, Name, ...) visit(Field{#Name, const_cast<Type*>(&Name), &TypeOf<Type>()});
#include "save/Tuning.inc"
#undef VALUE
}
