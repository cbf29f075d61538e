// Finds a value in a record by its path, such as "User.Currency.Coin", so that test scripts can read and change it. A
// StoredValue works on a copy of the record's content. TrySet() changes the copy, and then replaces the record.
#include "save/StoredValue.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

namespace {
Value* FindMapMember(Value::Map& map, const std::string& name) {
    for (auto& [memberName, value] : map)
        if (memberName == name) return &value;
    return nullptr;
}

// Returns the value of a key in a list of entries with the members "Key" and "Value". Records store maps in this form.
Value* FindValueByKey(Value::List& entries, const std::string& key) {
    for (Value& entry : entries) {
        const Value* entryKey = entry.FindMember("Key");
        if (entryKey && entryKey->ToText() == key) return FindMapMember(*entry.AsMap(), "Value");
    }
    return nullptr;
}

Value* FindValueByIndex(Value::List& list, const std::string& indexText) {
    const std::optional<uint64_t> index = Value(indexText).ToUnsigned();
    return index && *index < list.size() ? &list[*index] : nullptr;
}

// Returns a member of a record, a map entry by key, or a list entry by index. Returns nullptr if it does not exist.
Value* FindMember(Value& parent, const std::string& name) {
    if (Value::Map* map = parent.AsMap()) return FindMapMember(*map, name);
    Value::List* list = parent.AsList();
    if (!list) return nullptr;
    Value* valueByKey = FindValueByKey(*list, name);
    return valueByKey ? valueByKey : FindValueByIndex(*list, name);
}

bool IsEmpty(const Value& value) { return value.IsNull() || (value.AsMap() && value.AsMap()->empty()); }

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

StoredValue::StoredValue(const std::string& path)
    : path(path),
      record(GetRecord(path.substr(0, path.find('.')))),
      copiedContent(record.GetContent()),
      value(&copiedContent) {
    std::string parentPath = record.Name;
    for (const std::string& memberName : Split(path, '.') | std::views::drop(1)) {
        // An empty map can contain any entry. So add the entry to the copy, and TrySet() can give it a value.
        if (IsEmpty(*value)) value->SetMember(memberName, Value());
        value = FindMember(*value, memberName);
        if (!value) throw ScriptError{"there is no " + memberName + " in " + parentPath};
        parentPath += "." + memberName;
    }
}

bool StoredValue::TrySet(const std::string& newText) {
    const std::string previousText = FormatForScript(*value);
    *value = Value(newText);
    record.SetUnchecked(copiedContent);
    // The record ignores a value of another type, and then still contains the previous value.
    const bool hasChanged = FormatForScript(StoredValue(path).Get()) != previousText;
    return hasChanged || IsSameValue(newText, previousText);
}
