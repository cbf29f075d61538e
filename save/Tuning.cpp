// Loads the balance values from assets/tuning. Each line contains a name and a value, such as "TimeBurn 3". For an A/B
// test, the values of a second file replace some of them. TuningFields.cpp lists the names and types of all values.
#include "save/Tuning.h"

#include <set>

#include "framework/Settings.h"

namespace {
GameConfig tuning;  // the current values

// Lists that the file may leave out, because the game does not use them.
const std::set<std::string_view> OptionalLists = {"RateNormalAbility", "RateBossAbility"};

// Checks a list of decimal numbers. These lists contain the weights of a random choice, or milestones. For both, no
// number may be negative, and at least one must be positive.
bool HasInvalidNumbers(const Field& field, const Value& value) {
    const bool isNumberList = field.Type == &GetValueType<std::vector<float>>();
    std::vector<float> numbers;
    if (!isNumberList || !ReadValue(value, numbers)) return false;
    const bool hasNegative = std::ranges::any_of(numbers, [](float number) { return number < 0; });
    const bool hasPositive = std::ranges::any_of(numbers, [](float number) { return number > 0; });
    return hasNegative || !hasPositive;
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
    if (HasInvalidNumbers(field, value)) return name + " needs at least one positive number and no negative ones";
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

// Reports the lists that are missing in the file. All other values have a default.
void ReportMissingLists(const std::string& file, const std::map<std::string_view, Field>& fields,
                        std::vector<FileError>& errors) {
    for (auto& [name, field] : fields) {
        const bool isRequiredList = field.Type->IsList && !OptionalLists.contains(name);
        const bool isMissing = isRequiredList && field.GetValue().AsList()->empty();
        if (isMissing) errors.push_back({.File = file, .Message = "missing value: " + std::string(name)});
    }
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
    if (errors.empty()) ReportMissingLists(folder + "/GameConfig.txt", fields, errors);
    return errors;
}
