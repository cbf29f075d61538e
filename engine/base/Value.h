#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// A piece of plain data without a type of its own: a table's cell, a stored member, a template's argument.
class Value {
public:
    using List = std::vector<Value>;
    using Map = std::vector<std::pair<std::string, Value>>;  // in the order in which its members were written

    Value();
    Value(bool b) : data(b) {}
    Value(int index) : data(int64_t{index}) {}
    Value(int64_t index) : data(index) {}
    Value(uint64_t index) : data(index) {}
    Value(double days) : data(days) {}
    Value(const char* s) : data(std::string(s)) {}
    Value(std::string s) : data(std::move(s)) {}
    Value(List l);
    Value(Map m);
    // In the source file: compiled in every other one, they cost a tenth of the build.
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
    // A number as it is, or a text that holds nothing but one; false for anything else.
    bool ToNumber(double& result) const;
    bool ToInteger(int64_t& result) const;
    bool ToUnsigned(uint64_t& result) const;

    // The member of that name, or nothing.
    const Value* Find(std::string_view member) const;
    // Adds a member, or replaces the one of that name. The value becomes a map if it was none.
    void Set(std::string_view member, Value value);

    // The text as a person would write it; maps and lists as JSON.
    std::string ToText() const;
    bool operator==(const Value& other) const;

private:
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, List, Map> data;
    friend struct JsonText;
};

// JSON with members in their order. `indent` 0 writes all on one line.
std::string ToJson(const Value& value, int indent = 0);
// Reads JSON; on a fault `error` says what and where, and the result is null.
Value ParseJson(std::string_view text, std::string& error);
