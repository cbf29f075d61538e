#include "save/Tuning.h"

#include <set>

#include "framework/Settings.h"

namespace {
GameConfig tuning;

bool IsEmpty(const Field& field) { return field.Type->IsList && field.GetValue().AsList()->empty(); }

// Whether the list can be used as weights for a random choice. No weight may be negative, and at least one must be
// positive.
bool AreWeights(const std::vector<float>& list) { return std::ranges::min(list) >= 0 && std::ranges::max(list) > 0; }

// Expands repetitions in a list: "30*4" becomes "30,30,30,30".
std::string ExpandRepetitions(const std::string& list) {
    std::string expanded;
    for (auto& part : Split(list, ',')) {
        std::vector<std::string> factors = Split(part, '*');
        int64_t count = 1;
        if (factors.size() == 2 && Value(factors[1]).ToInteger(count)) part = factors[0];
        for (int64_t i = 0; i < count; i++) expanded += (expanded.empty() ? "" : ",") + part;
    }
    return expanded;
}

// Sets a field. If the value is invalid, keeps the previous one and returns an error message. Returns an empty text on
// success.
std::string SetField(const Field& field, const std::string& value) {
    std::string name(field.Name);
    if (value.empty()) return name + " has no value";
    Value before = field.GetValue();
    if (!field.SetValue(Value(field.Type->IsList ? ExpandRepetitions(value) : value)))
        return name + " is a " + field.Type->Name + ", not \"" + value + "\"";
    bool isWeightList = field.Type == &GetValueType<std::vector<float>>();
    if (!isWeightList || AreWeights(*static_cast<std::vector<float>*>(field.Address))) return "";
    field.SetValue(before);
    return name + " needs at least one positive weight and no negative ones";
}

void LoadFile(const std::string& file, const std::map<std::string_view, Field>& fields,
              std::vector<FileError>& errors) {
    auto lines = ReadSettings(file);
    if (!lines) return errors.push_back({file, 0, "cannot read this file"});
    for (auto& [number, name, value] : *lines) {
        auto field = fields.find(name);
        std::string error = field == fields.end() ? "unknown name " + name : SetField(field->second, value);
        if (!error.empty()) errors.push_back({file, number, error});
    }
}

// Reports an error for each empty list, except for optional lists.
void ReportEmptyLists(const std::string& file, const std::map<std::string_view, Field>& fields,
                      std::vector<FileError>& errors) {
    static const std::set<std::string_view> optionalLists = {"RateNormalAbility", "RateBossAbility"};
    for (auto& [name, field] : fields)
        if (IsEmpty(field) && !optionalLists.contains(name))
            errors.push_back({file, 0, "missing value: " + std::string(name)});
}
}  // namespace

const GameConfig& Tuning() { return tuning; }

std::vector<FileError> LoadTuning(ContentVariant variant, const std::string& folder) {
    tuning = GameConfig();
    std::map<std::string_view, Field> fields;
    tuning.ForEachField([&](const Field& f) { fields.emplace(f.Name, f); });

    std::vector<FileError> errors;
    LoadFile(folder + "/GameConfig.txt", fields, errors);
    if (variant == ContentVariant::B) LoadFile(folder + "/GameConfigB.txt", fields, errors);
    if (errors.empty()) ReportEmptyLists(folder + "/GameConfig.txt", fields, errors);
    return errors;
}

void GameConfig::ForEachField(const FieldVisitor& visit) const {
#define VALUE(Type, Name, ...) visit(Field{#Name, const_cast<Type*>(&Name), &GetValueType<Type>()});
#include "save/Tuning.inc"
#undef VALUE
}
