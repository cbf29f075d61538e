// Loads the balance values from assets/tuning. For an A/B test, the values of a second file replace some of them.
#include "save/Tuning.h"

#include <set>

#include "framework/Settings.h"

namespace {
GameConfig tuning;  // the only instance

bool IsEmptyList(const Field& field) { return field.Type->IsList && field.GetValue().AsList()->empty(); }

// Whether the list can be used as weights for a random choice. No weight may be negative, and at least one must be
// positive.
bool AreValidWeights(const std::vector<float>& weights) {
    const bool hasNegativeWeight = std::ranges::any_of(weights, [](float weight) { return weight < 0; });
    const bool hasPositiveWeight = std::ranges::any_of(weights, [](float weight) { return weight > 0; });
    return hasPositiveWeight && !hasNegativeWeight;
}

// Whether the field contains weights, and the value is a list of numbers that cannot be used as weights.
bool HasInvalidWeights(const Field& field, const Value& value) {
    const bool containsWeights =
        field.Type == &GetValueType<std::vector<float>>();  // Tuning.inc has no other such lists
    std::vector<float> weights;
    return containsWeights && ReadValue(value, weights) && !AreValidWeights(weights);
}

struct RepeatedElement {
    std::string Text;
    int64_t Count = 1;
};

// Parses an element of a list. "30*4" is the element "30" four times.
RepeatedElement ParseElement(const std::string& text) {
    const std::vector<std::string> factors = Split(text, '*');
    const std::optional<int64_t> count = factors.size() == 2 ? Value(factors[1]).ToInteger() : std::nullopt;
    if (!count) return {.Text = text};
    return {.Text = factors[0], .Count = *count};
}

// Expands repetitions in a list: "30*4" becomes "30,30,30,30".
std::string ExpandRepetitions(const std::string& list) {
    std::string expandedList;
    for (const std::string& elementText : Split(list, ',')) {
        const RepeatedElement element = ParseElement(elementText);
        for (int64_t i = 0; i < element.Count; i++) {
            if (!expandedList.empty()) expandedList += ",";
            expandedList += element.Text;
        }
    }
    return expandedList;
}

// Sets a field to a value from a file. If the value is invalid, keeps the previous value and returns an error message.
std::optional<std::string> SetField(const Field& field, const std::string& text) {
    const std::string name(field.Name);
    if (text.empty()) return name + " has no value";
    const Value value(field.Type->IsList ? ExpandRepetitions(text) : text);
    if (HasInvalidWeights(field, value)) return name + " needs at least one positive weight and no negative ones";
    if (!field.SetValue(value)) return name + " is a " + field.Type->Name + ", not \"" + text + "\"";
    return {};
}

void LoadFile(const std::string& file, const std::map<std::string_view, Field>& fields,
              std::vector<FileError>& errors) {
    const auto lines = ReadSettings(file);
    if (!lines) {
        errors.push_back({.File = file, .Message = "cannot read this file"});
        return;
    }
    for (auto& [lineNumber, name, value] : *lines) {
        const auto field = fields.find(name);
        const std::optional<std::string> error =
            field == fields.end() ? "unknown name " + name : SetField(field->second, value);
        if (error) errors.push_back({file, lineNumber, *error});
    }
}

// Reports an error for each empty list, except for optional lists.
void ReportEmptyLists(const std::string& file, const std::map<std::string_view, Field>& fields,
                      std::vector<FileError>& errors) {
    static const std::set<std::string_view> optionalLists = {"RateNormalAbility", "RateBossAbility"};
    for (auto& [name, field] : fields)
        if (IsEmptyList(field) && !optionalLists.contains(name))
            errors.push_back({.File = file, .Message = "missing value: " + std::string(name)});
}
}  // namespace

const GameConfig& Tuning() { return tuning; }

std::vector<FileError> LoadTuning(AbTestVariant variant, const std::string& folder) {
    tuning = GameConfig();
    std::map<std::string_view, Field> fields;
    tuning.ForEachField([&fields](const Field& field) { fields.emplace(field.Name, field); });

    std::vector<FileError> errors;
    LoadFile(folder + "/GameConfig.txt", fields, errors);
    if (variant == AbTestVariant::B) LoadFile(folder + "/GameConfigB.txt", fields, errors);
    if (errors.empty()) ReportEmptyLists(folder + "/GameConfig.txt", fields, errors);
    return errors;
}

// Visits the values that Tuning() returns. LoadTuning() and a command of test scripts change them in this way. Each
// line of Tuning.inc describes a value as VALUE(type, name, default).
void GameConfig::ForEachField(const FieldVisitor& visit) const {
#define VALUE(Type, Name, ...) visit(Field{#Name, &tuning.Name, &GetValueType<Type>()});
#include "save/Tuning.inc"
#undef VALUE
}
