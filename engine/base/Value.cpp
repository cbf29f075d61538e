#include "engine/base/Value.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// Converts a Value to the JSON library's type.
struct JsonWriter {
    static Json Write(const Value& value) { return std::visit(JsonWriter(), value.data); }

    Json operator()(std::monostate) const { return nullptr; }
    Json operator()(bool boolean) const { return boolean; }
    Json operator()(int64_t integer) const { return integer; }
    Json operator()(uint64_t integer) const { return integer; }
    Json operator()(double number) const { return std::isfinite(number) ? Json(number) : Json(); }
    Json operator()(const std::string& text) const { return text; }
    Json operator()(const Value::List& list) const {
        Json json = Json::array();
        for (auto& value : list) json.push_back(Write(value));
        return json;
    }
    Json operator()(const Value::Map& map) const {
        Json json = Json::object();
        for (auto& [name, value] : map) json[name] = Write(value);
        return json;
    }
};

std::string ToJson(const Value& value, int indent) {
    return JsonWriter::Write(value).dump(indent > 0 ? indent : -1, ' ', false, Json::error_handler_t::replace);
}

namespace {
// Builds a Value from the events of the JSON parser. This takes linear time, whereas the library's own objects compare
// each new member with all previous ones.
class ValueBuilder : public nlohmann::json_sax<Json> {
public:
    Value Root;
    std::string Error;

    bool null() override { return Add({}); }
    bool boolean(bool b) override { return Add(b); }
    bool number_integer(int64_t n) override { return Add(n); }
    bool number_unsigned(uint64_t n) override { return Add(n <= uint64_t(INT64_MAX) ? Value(int64_t(n)) : Value(n)); }
    bool number_float(double d, const std::string&) override { return Add(d); }
    bool string(std::string& s) override { return Add(std::move(s)); }
    bool binary(Json::binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Value::Map()); }
    bool start_array(size_t) override { return Open(Value::List()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        member = std::move(name);
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
        Error = error.what();
        return false;
    }

private:
    Value& AddEntry() {
        if (openContainers.empty()) return Root;
        if (auto* list = openContainers.back()->AsList()) return list->emplace_back();
        return openContainers.back()->AsMap()->emplace_back(std::move(member), Value()).second;
    }
    bool Add(Value v) {
        AddEntry() = std::move(v);
        return true;
    }
    // Opens a list or map. Limits the nesting depth, because recursive functions could otherwise overflow the stack.
    bool Open(Value v) {
        constexpr size_t MaxDepth = 64;
        if (openContainers.size() == MaxDepth) Error = "too many levels of nesting";
        Value& entry = AddEntry();
        entry = std::move(v);
        openContainers.push_back(&entry);
        return Error.empty();
    }
    bool Close() {
        openContainers.pop_back();
        return true;
    }

    std::vector<Value*> openContainers;  // lists and maps, outermost first
    std::string member;
};
}  // namespace

Value ParseJson(std::string_view text, std::string& error) {
    ValueBuilder builder;
    bool isValid = Json::sax_parse(text, &builder);
    error = builder.Error;
    return isValid ? std::move(builder.Root) : Value();
}

namespace {
// Parses a text that contains only a number. Returns false if it contains anything else.
template <class T>
bool ParseNumber(const std::string& text, T& out) {
    const char* first = text.data() + (text.starts_with('+') ? 1 : 0);
    const char* last = text.data() + text.size();
    auto [end, error] = std::from_chars(first, last, out);
    return error == std::errc() && end == last && first != last;
}

bool ConvertToSigned(uint64_t number, int64_t& result) {
    if (number > uint64_t(INT64_MAX)) return false;
    result = int64_t(number);
    return true;
}

// Returns false if the number has decimals or is too large.
bool ConvertToInteger(double number, int64_t& result) {
    const bool isInteger = number == std::trunc(number);
    if (!isInteger || std::abs(number) >= 9e18) return false;
    result = int64_t(number);
    return true;
}

// Returns the shortest text that converts back to the same number.
std::string FormatShortest(double number) {
    char text[32];
    auto [end, error] = std::to_chars(text, text + sizeof text, number);
    return std::string(text, end);
}
}  // namespace

Value::Value() = default;
Value::Value(List l) : data(std::move(l)) {}
Value::Value(Map m) : data(std::move(m)) {}
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;
bool Value::operator==(const Value& other) const { return data == other.data; }

bool Value::ToNumber(double& result) const {
    if (auto* text = AsText()) return ParseNumber(*text, result) && std::isfinite(result);
    if (auto* decimal = std::get_if<double>(&data)) result = *decimal;
    else if (auto* integer = std::get_if<int64_t>(&data)) result = double(*integer);
    else if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) result = double(*unsignedInteger);
    else return false;
    return true;
}

bool Value::ToInteger(int64_t& result) const {
    if (auto* text = AsText()) return ParseNumber(*text, result);
    if (auto* decimal = std::get_if<double>(&data)) return ConvertToInteger(*decimal, result);
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) return ConvertToSigned(*unsignedInteger, result);
    auto* integer = std::get_if<int64_t>(&data);
    if (integer) result = *integer;
    return integer != nullptr;
}

bool Value::ToUnsigned(uint64_t& result) const {
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) {
        result = *unsignedInteger;
        return true;
    }
    if (auto* text = AsText()) return ParseNumber(*text, result);
    int64_t integer;
    if (!ToInteger(integer) || integer < 0) return false;
    result = uint64_t(integer);
    return true;
}

const Value* Value::FindMember(std::string_view memberName) const {
    if (auto* map = AsMap())
        for (auto& [name, v] : *map)
            if (name == memberName) return &v;
    return nullptr;
}

void Value::SetMember(std::string_view memberName, Value value) {
    if (!AsMap()) data = Map{};
    for (auto& [name, old] : *AsMap())
        if (name == memberName) {
            old = std::move(value);
            return;
        }
    AsMap()->emplace_back(std::string(memberName), std::move(value));
}

std::string Value::ToText() const {
    if (IsNull()) return "";
    if (auto* text = AsText()) return *text;
    if (auto* decimal = std::get_if<double>(&data)) return FormatShortest(*decimal);
    return ToJson(*this);
}
