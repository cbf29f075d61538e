// Conversions between Value and JSON, based on the library nlohmann/json.
#include "engine/base/Value.h"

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
