#include "engine/base/Value.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// Between our plain data and the library's.
struct JsonText {
    static Json Write(const Value& v) {
        struct Visitor {
            Json operator()(std::monostate) const { return nullptr; }
            Json operator()(bool b) const { return b; }
            Json operator()(int64_t i) const { return i; }
            Json operator()(uint64_t i) const { return i; }
            Json operator()(double d) const { return std::isfinite(d) ? Json(d) : Json(); }
            Json operator()(const std::string& s) const { return s; }
            Json operator()(const Value::List& l) const {
                Json out = Json::array();
                for (auto& v : l) out.push_back(Write(v));
                return out;
            }
            Json operator()(const Value::Map& m) const {
                Json out = Json::object();
                for (auto& [name, v] : m) out[name] = Write(v);
                return out;
            }
        };
        return std::visit(Visitor{}, v.data);
    }

    static Value Read(const Json& j) {
        switch (j.type()) {
            case Json::value_t::boolean:
                return Value(j.get<bool>());
            case Json::value_t::number_integer:
                return Value(j.get<int64_t>());
            case Json::value_t::number_unsigned: {
                auto n = j.get<uint64_t>();
                return n <= uint64_t(INT64_MAX) ? Value(int64_t(n)) : Value(n);
            }
            case Json::value_t::number_float:
                return Value(j.get<double>());
            case Json::value_t::string:
                return Value(j.get<std::string>());
            case Json::value_t::array: {
                Value::List list;
                for (auto& element : j) list.push_back(Read(element));
                return Value(std::move(list));
            }
            case Json::value_t::object: {
                Value::Map map;
                for (auto& [name, member] : j.items()) map.emplace_back(name, Read(member));
                return Value(std::move(map));
            }
            default:
                return Value();
        }
    }
};

std::string ToJson(const Value& v, int indent) {
    return JsonText::Write(v).dump(indent > 0 ? indent : -1, ' ', false, Json::error_handler_t::replace);
}

// Each level takes room on the stack, so a text from outside could have too many.
static bool IsTooDeep(std::string_view json) {
    constexpr int Deepest = 64;
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < json.size() && depth <= Deepest; i++) {
        char sign = json[i];
        if (sign == '\\') i++;
        else if (sign == '"') inText = !inText;
        else if (!inText && (sign == '{' || sign == '[')) depth++;
        else if (!inText && (sign == '}' || sign == ']')) depth--;
    }
    return depth > Deepest;
}

Value FromJson(std::string_view text, std::string& error) {
    error = IsTooDeep(text) ? "it is nested too deeply" : "";
    if (!error.empty()) return Value();
    try {
        return JsonText::Read(Json::parse(text));
    } catch (const Json::exception& e) {
        error = e.what();
        return Value();
    }
}

namespace {
// The whole text as one number, or nothing.
template <class T>
bool ParseAll(const std::string& text, T& out) {
    const char* first = text.data() + (text.starts_with('+') ? 1 : 0);
    const char* last = text.data() + text.size();
    auto [end, fault] = std::from_chars(first, last, out);
    return fault == std::errc() && end == last && first != last;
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

bool Value::ToNumber(double& out) const {
    if (auto* d = std::get_if<double>(&data)) {
        out = *d;
        return true;
    }
    if (auto* i = std::get_if<int64_t>(&data)) {
        out = double(*i);
        return true;
    }
    if (auto* u = std::get_if<uint64_t>(&data)) {
        out = double(*u);
        return true;
    }
    auto* s = AsText();
    return s && ParseAll(*s, out) && std::isfinite(out);
}

bool Value::ToInteger(int64_t& out) const {
    if (auto* i = std::get_if<int64_t>(&data)) {
        out = *i;
        return true;
    }
    if (auto* u = std::get_if<uint64_t>(&data)) {
        if (*u > uint64_t(INT64_MAX)) return false;
        out = int64_t(*u);
        return true;
    }
    if (auto* d = std::get_if<double>(&data)) {
        if (*d != std::trunc(*d) || std::abs(*d) >= 9e18) return false;
        out = int64_t(*d);
        return true;
    }
    auto* s = AsText();
    return s && ParseAll(*s, out);
}

bool Value::ToUnsigned(uint64_t& out) const {
    if (auto* u = std::get_if<uint64_t>(&data)) {
        out = *u;
        return true;
    }
    if (auto* s = AsText()) return ParseAll(*s, out);
    int64_t i;
    if (!ToInteger(i) || i < 0) return false;
    out = uint64_t(i);
    return true;
}

const Value* Value::Find(std::string_view member) const {
    if (auto* map = AsMap())
        for (auto& [name, v] : *map)
            if (name == member) return &v;
    return nullptr;
}

void Value::Set(std::string_view member, Value v) {
    if (!AsMap()) data = Map{};
    for (auto& [name, old] : *AsMap())
        if (name == member) {
            old = std::move(v);
            return;
        }
    AsMap()->emplace_back(std::string(member), std::move(v));
}

std::string Value::ToText() const {
    if (auto* s = AsText()) return *s;
    if (IsNull()) return "";
    if (auto* d = std::get_if<double>(&data)) {
        char text[32];
        auto [end, fault] = std::to_chars(text, text + sizeof text, *d);
        return std::string(text, end);
    }
    return ToJson(*this);
}
