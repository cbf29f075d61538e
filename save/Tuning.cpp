#include "save/Tuning.h"

#include <set>

#include "framework/Settings.h"

namespace {
GameConfig tuning;

bool IsEmpty(const Field& field) { return field.Type->IsList && field.Write().AsList()->empty(); }

// What is drawn by such weights must be possible.
bool AreWeights(const std::vector<float>& list) { return std::ranges::min(list) >= 0 && std::ranges::max(list) > 0; }

// The list in full, where it says 30*4 instead of 30,30,30,30.
std::string InFull(const std::string& list) {
    std::string full;
    for (auto& part : Split(list, ',')) {
        std::vector<std::string> halves = Split(part, '*');
        int64_t times = 1;
        if (halves.size() == 2 && Value(halves[1]).ToInteger(times)) part = halves[0];
        for (int64_t i = 0; i < times; i++) full += (full.empty() ? "" : ",") + part;
    }
    return full;
}

// Returns why the field cannot have that value, or an empty text. Then it keeps the one that it had.
std::string Read(const Field& field, const std::string& value) {
    std::string name(field.Name);
    if (value.empty()) return name + " has no value";
    Value before = field.Write();
    if (!field.Read(Value(field.Type->IsList ? InFull(value) : value)))
        return name + " is a " + field.Type->Name + ", not \"" + value + "\"";
    bool isOfWeights = field.Type == &TypeOf<std::vector<float>>();
    if (!isOfWeights || AreWeights(*static_cast<std::vector<float>*>(field.Address))) return "";
    field.Read(before);
    return name + " needs something above 0, and nothing below";
}

void Read(const std::string& file, const std::map<std::string_view, Field>& fields, std::vector<FileError>& faults) {
    auto lines = ReadSettings(file);
    if (!lines) return faults.push_back({file, 0, "this file cannot be read"});
    for (auto& [number, name, value] : *lines) {
        auto field = fields.find(name);
        std::string fault = field == fields.end() ? "there is no value " + name : Read(field->second, value);
        if (!fault.empty()) faults.push_back({file, number, fault});
    }
}

// The game draws from its lists, and cannot do without one.
void FindMissing(const std::string& file, const std::map<std::string_view, Field>& fields,
                 std::vector<FileError>& faults) {
    static const std::set<std::string_view> unused = {"RateNormalAbility", "RateBossAbility"};
    for (auto& [name, field] : fields)
        if (IsEmpty(field) && !unused.contains(name)) faults.push_back({file, 0, "it must say " + std::string(name)});
}
}  // namespace

const GameConfig& Tuning() { return tuning; }

std::vector<FileError> LoadTuning(ContentVariant variant, const std::string& folder) {
    tuning = GameConfig();
    std::map<std::string_view, Field> fields;
    tuning.ForEachField([&](const Field& f) { fields.emplace(f.Name, f); });

    std::vector<FileError> faults;
    Read(folder + "/GameConfig.txt", fields, faults);
    if (variant == ContentVariant::B) Read(folder + "/GameConfigB.txt", fields, faults);
    if (faults.empty()) FindMissing(folder + "/GameConfig.txt", fields, faults);
    return faults;
}

void GameConfig::ForEachField(const FieldVisitor& visit) const {
#define VALUE(Type, Name, ...) visit(Field{#Name, const_cast<Type*>(&Name), &TypeOf<Type>()});
#include "save/Tuning.inc"
#undef VALUE
}
