#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// A value of any JSON type, such as a table cell, a stored member or a template's argument.
class Value {
public:
    using List = std::vector<Value>;
    using Map = std::vector<std::pair<std::string, Value>>;  // members in their original order

    Value();
    Value(bool b) : data(b) {}
    Value(int n) : data(int64_t{n}) {}
    Value(int64_t n) : data(n) {}
    Value(uint64_t n) : data(n) {}
    Value(double d) : data(d) {}
    Value(const char* s) : data(std::string(s)) {}
    Value(std::string s) : data(std::move(s)) {}
    Value(List l);
    Value(Map m);
    // Defined in Value.cpp, because inline definitions would slow down the build.
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    bool IsNull() const { return data.index() == 0; }
    const bool* AsBool() const { return std::get_if<bool>(&data); }
    const std::string* AsText() const { return std::get_if<std::string>(&data); }
    const List* AsList() const { return std::get_if<List>(&data); }
    const Map* AsMap() const { return std::get_if<Map>(&data); }
    List* AsList() { return std::get_if<List>(&data); }
    Map* AsMap() { return std::get_if<Map>(&data); }
    // Convert a number, or a text that contains only a number. Return nullopt for any other value.
    std::optional<double> ToNumber() const;
    std::optional<int64_t> ToInteger() const;
    std::optional<uint64_t> ToUnsigned() const;

    // Returns nullptr if this is not a map or has no such member.
    const Value* FindMember(std::string_view memberName) const;
    // Adds or replaces a member. If this value is not a map, it is first replaced with an empty map.
    void SetMember(std::string_view memberName, Value value);

    // Returns a string without quotes, null as an empty string, and any other value as in JSON.
    std::string ToText() const;
    bool operator==(const Value& other) const;

private:
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, List, Map> data;
    friend struct JsonWriter;
};

// Writes JSON and keeps the order of members. With `indent` 0, the result is a single line.
std::string ToJson(const Value& value, int indent = 0);
// Parses JSON. On failure, returns null and sets `error` to a message.
Value ParseJson(std::string_view text, std::string& error);
