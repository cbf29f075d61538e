// Finds a value in a record by its path, such as "User.Currency.Coin", so that test scripts can read and change it. All
// functions work on a copy of the record's content. To change a value, TrySet() changes it in the copy, and then stores
// the whole copy in the record.
#include "save/StoredValue.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

namespace {
Value* FindMapMember(Value::Map& map, const std::string& name) {
    for (auto& [memberName, value] : map)
        if (memberName == name) return &value;
    return nullptr;
}

// Records store some maps as lists, whose entries have the members "Key" and "Value".
bool IsListOfMapEntries(const Value::List& list) { return !list.empty() && list.front().FindMember("Key"); }

Value* FindValueByKey(Value::List& mapEntries, const std::string& key) {
    for (Value& entry : mapEntries) {
        const Value* entryKey = entry.FindMember("Key");
        if (entryKey && entryKey->ToText() == key) return FindMapMember(*entry.AsMap(), "Value");
    }
    return nullptr;
}

Value* FindValueByIndex(Value::List& list, const std::string& indexText) {
    const std::optional<uint64_t> index = Value(indexText).ToUnsigned();
    return index && *index < list.size() ? &list[*index] : nullptr;
}

// Returns a member of a record, the value of a map's key, or a list entry by its index. Returns nullptr if it does not
// exist.
Value* FindMember(Value& parent, const std::string& nameOrIndex) {
    if (Value::Map* map = parent.AsMap()) return FindMapMember(*map, nameOrIndex);
    Value::List* list = parent.AsList();
    if (!list) return nullptr;
    return IsListOfMapEntries(*list) ? FindValueByKey(*list, nameOrIndex) : FindValueByIndex(*list, nameOrIndex);
}

bool IsEmpty(const Value& value) { return value.IsNull() || (value.AsMap() && value.AsMap()->empty()); }

// Returns the value at a path through the content of a record. An empty map can get any entry, so if the path leads
// through one, adds the missing entries. Throws a script error if the value cannot exist.
Value& FindOrAddValue(const std::string& path, Value& recordContent) {
    const std::vector<std::string> names = Split(path, '.');
    std::string parentPath = names.front();  // the name of the record
    Value* value = &recordContent;
    for (const std::string& name : names | std::views::drop(1)) {
        if (IsEmpty(*value)) value->SetMember(name, Value());
        value = FindMember(*value, name);
        if (!value) throw ScriptError{"there is no " + name + " in " + parentPath};
        parentPath += "." + name;
    }
    return *value;
}

// Returns an empty value for an entry that an empty map could get.
Value ReadStoredValue(const std::string& path, const StoredRecord& record) {
    Value contentCopy = record.GetContent();
    return FindOrAddValue(path, contentCopy);
}

// Whether the texts are equal, or different forms of the same number, such as "1" and "1.0".
bool IsSameValue(const std::string& text, const std::string& otherText) {
    const std::optional<double> number = Value(text).ToNumber();
    return text == otherText || (number && number == Value(otherText).ToNumber());
}

// Formats a value in the same way as scripts write it. A list becomes "0,1,2".
std::string FormatForScript(const Value& value) {
    const Value::List* list = value.AsList();
    if (!list) return value.ToText();
    std::string text;
    for (const Value& element : *list) {
        if (!text.empty()) text += ",";
        text += element.ToText();
    }
    return text;
}
}  // namespace

const StoredRecord& GetRecord(const std::string& name) {
    const StoredRecord* record = FindRecord(name);
    if (!record) throw ScriptError{"there is no record " + name};
    return *record;
}

StoredValue::StoredValue(const std::string& path) : path(path), record(GetRecord(path.substr(0, path.find('.')))) {
    value = ReadStoredValue(path, record);
}

bool StoredValue::TrySet(const std::string& newText) {
    Value changedContent = record.GetContent();
    FindOrAddValue(path, changedContent) = Value(newText);
    record.SetUnchecked(changedContent);

    // The record ignores a text of another type, and then still contains the previous value.
    const std::string previousText = FormatForScript(value);
    value = ReadStoredValue(path, record);
    const bool hasChanged = FormatForScript(value) != previousText;
    const bool wasAlreadySet = IsSameValue(newText, previousText);
    return hasChanged || wasAlreadySet;
}
