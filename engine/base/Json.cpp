// Conversions between Value and JSON, based on the library nlohmann/json.
#include "engine/base/Value.h"

#include <cmath>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// Converts a Value to the JSON library's type. Not in an unnamed namespace, because Value declares it as a friend.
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
    constexpr int singleLine = -1;
    constexpr bool escapesUnicode = false;
    // Replaces invalid UTF-8, because texts from other players can contain it.
    constexpr auto onInvalidText = Json::error_handler_t::replace;
    return JsonWriter::Write(value).dump(indent > 0 ? indent : singleLine, ' ', escapesUnicode, onInvalidText);
}

namespace {
// Builds a Value from the events of the JSON parser. This takes linear time, whereas the library's own objects compare
// each new member with all previous ones.
class ValueBuilder : public nlohmann::json_sax<Json> {
public:
    Value Root;
    std::string Error;

    bool null() override { return Add({}); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(int64_t number) override { return Add(number); }
    bool number_unsigned(uint64_t number) override {
        const bool fitsIntoSigned = number <= uint64_t(INT64_MAX);
        return Add(fitsIntoSigned ? Value(int64_t(number)) : Value(number));
    }
    bool number_float(double number, const std::string&) override { return Add(number); }
    bool string(std::string& text) override { return Add(std::move(text)); }
    bool binary(Json::binary_t&) override { return false; }  // never called, because JSON texts contain no binary data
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
    bool Add(Value value) {
        AddEntry() = std::move(value);
        return true;
    }
    // Opens a list or map. Limits the nesting depth, because recursive functions could otherwise overflow the stack.
    bool Open(Value container) {
        constexpr size_t maxDepth = 64;
        if (openContainers.size() == maxDepth) {
            Error = "too many levels of nesting";
            return false;
        }
        Value& entry = AddEntry();
        entry = std::move(container);
        openContainers.push_back(&entry);
        return true;
    }
    bool Close() {
        openContainers.pop_back();
        return true;
    }

    // Lists and maps, outermost first. The pointers stay valid, because only the innermost container grows.
    std::vector<Value*> openContainers;
    std::string member;  // name of the next entry in a map
};
}  // namespace

Value ParseJson(std::string_view text, std::string& error) {
    ValueBuilder builder;
    bool isValid = Json::sax_parse(text, &builder);
    error = builder.Error;
    return isValid ? std::move(builder.Root) : Value();
}
