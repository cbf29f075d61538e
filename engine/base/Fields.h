#pragma once
#include <array>
#include <charconv>
#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Split.h"
#include "engine/base/Value.h"

class CallbackBase;
class Component;
class Object;

// The names and values of an enumeration at run time.
class EnumNames {
public:
    struct EnumMember {
        std::string Name;
        int Value;
    };
    // Registers the enumeration. `commaSeparatedMembers` is the source text between the braces of its declaration.
    EnumNames(const char* enumName, const char* commaSeparatedMembers);
    EnumNames(const EnumNames&) = delete;
    // Returns nullptr if no enumeration has this name.
    static const EnumNames* Find(const std::string& enumName);
    // Throws std::logic_error if the name or the value already exists.
    void Add(const EnumMember& member);

    const std::string& TypeName() const { return type; }
    // Returns the members in the order of their declaration.
    const std::vector<EnumMember>& Members() const { return members; }
    bool ContainsValue(int value) const;
    // Returns the name of the member with this value, or the value as text if there is none.
    std::string GetName(int value) const;
    // Parses the name of a member, or any integer. Returns nullopt if the text is neither.
    std::optional<int> ParseMember(std::string_view text) const;

private:
    std::string type;
    std::vector<EnumMember> members;
};

// Declares an `enum class` whose members have names at run time, such as ENUM(ChestType, None = -1, Silver, Royal).
#define ENUM(Type, ...)                              \
    enum class Type : int { __VA_ARGS__ };           \
    inline EnumNames& NamesOf(Type) {                \
        static EnumNames names(#Type, #__VA_ARGS__); \
        return names;                                \
    }                                                \
    inline const EnumNames& NamesOf##Type = NamesOf(Type());
// Adds a member to an enumeration that another file declares, such as MEMBER(ChestType, FeastChest, 300).
#define MEMBER(Type, Member, Number)      \
    inline constexpr Type Member{Number}; \
    inline const bool Is##Member##Known = (NamesOf(Member).Add({#Member, Number}), true);

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { NamesOf(e); };

template <NamedEnum E>
std::string GetEnumName(E member) {
    return NamesOf(member).GetName(int(member));
}
// Returns the member with this name or number, or the member with the value 0 if the text is invalid.
template <NamedEnum E>
E ParseEnum(std::string_view text) {
    return E(NamesOf(E{}).ParseMember(text).value_or(0));
}
// Returns all members in the order of their declaration.
template <NamedEnum E>
std::vector<E> GetEnumValues() {
    std::vector<E> all;
    for (auto& m : NamesOf(E{}).Members()) all.push_back(E(m.Value));
    return all;
}

// Describes a C++ type at run time: how to read, write and check its values.
struct ValueType {
    std::string Name;  // name of the type, such as "number", "ChestType" or "list of text"
    bool (*Read)(const Value& from, void* to) = nullptr;  // returns false if the value cannot be converted
    Value (*Write)(const void* from) = nullptr;
    void (*Sanitize)(void* value, const void* initialValue) = nullptr;  // `initialValue` is the value in a new object
    bool (*SetReference)(Object& found, void* to) = nullptr;  // null except for pointers to objects and components
    CallbackBase* (*GetCallback)(void* field) = nullptr;      // null except for callbacks
    const EnumNames* Names = nullptr;                         // null except for enumerations
    bool IsList = false;
};

// A member variable that is listed in the FIELDS of its class.
struct Field {
    std::string_view Name;
    void* Address;
    const ValueType* Type;

    bool SetValue(const Value& value) const { return Type->Read && Type->Read(value, Address); }
    Value GetValue() const { return Type->Write ? Type->Write(Address) : Value(); }
};
using FieldVisitor = std::function<void(const Field&)>;

template <class T>
const ValueType& GetValueType();

template <class... T>
void VisitFields(const FieldVisitor& visitor, const std::vector<std::string>& fieldNames, T&... fields) {
    size_t i = 0;
    (visitor(
         Field{fieldNames[i++], const_cast<std::remove_const_t<T>*>(&fields), &GetValueType<std::remove_const_t<T>>()}),
     ...);
}

// Gives a field another name in stored data than in the code, such as FIELDS(Life, StoredAs("Seen") = SavedTime). Use
// it if the stored name would mislead readers of the code. The syntax is an assignment, because FIELDS separates the
// names at commas.
struct StoredAs {
    explicit StoredAs(const char* storedName) {}
    template <class T>
    const T& operator=(const T& field) const {
        return field;
    }
};
// Returns the stored names of a comma-separated list of fields.
std::vector<std::string> ParseFieldNames(std::string_view fields);

// Declares the fields of a class, such as FIELDS(Life, area). Data files and tests access fields by name. The template
// parameter has no meaning: it only delays compiling the function until a file calls it.
#define FIELDS(...)                                              \
    template <class = void>                                      \
    void ForEachField(const FieldVisitor& visit) const {         \
        static const auto names = ParseFieldNames(#__VA_ARGS__); \
        VisitFields(visit, names, __VA_ARGS__);                  \
    }
// Like FIELDS, but for a class whose base class also has fields. The fields of the base class come first.
#define FIELDS_AFTER(Base, ...)                                  \
    template <class = void>                                      \
    void ForEachField(const FieldVisitor& visit) const {         \
        static const auto names = ParseFieldNames(#__VA_ARGS__); \
        Base::ForEachField(visit);                               \
        VisitFields(visit, names, __VA_ARGS__);                  \
    }

template <class T>
concept HasFields = requires(const T& t, const FieldVisitor& v) { t.ForEachField(v); };

// Returns nullopt if the object has no field with this name.
template <HasFields T>
std::optional<Field> FindField(const T& object, std::string_view name) {
    std::optional<Field> found;
    object.ForEachField([&](const Field& f) {
        if (f.Name == name) found = f;
    });
    return found;
}

// Converts a value to any supported type. Returns false and leaves `result` unchanged if the value cannot be converted.
// In objects, missing and invalid fields keep their values. Lists are replaced, and maps are merged.
template <class T>
bool ReadValue(const Value& value, T& result);
template <class T>
Value MakeValue(const T& source);

// Corrects loaded data, which may be damaged or manipulated. Resets invalid numbers to their initial value, and removes
// invalid entries from lists and maps.
template <class T>
void SanitizeLoadedData(T& value, const T& initialValue = {});
template <class T>
inline constexpr T MaxStoredValue = T(sizeof(T) < 8 || std::floating_point<T> ? 100'000'000 : 1'000'000'000'000'000);

// A type with a short text form, such as "2;5.5", declares these functions in its own header:
//     bool FromText(std::string_view, T&);   std::string ToText(const T&);
// If it also has FIELDS, it can be read from both forms and is written as fields.
template <class T>
concept HasOwnText = requires(std::string_view s, T& t, const T& c) {
    { FromText(s, t) } -> std::same_as<bool>;
    { ToText(c) } -> std::same_as<std::string>;
};
// A type that needs its own conversion to and from Value declares these functions in its own header:
//     bool FromValue(const Value&, T&);      Value ToValue(const T&);
template <class T>
concept HasOwnValue = requires(const Value& v, T& t, const T& c) {
    { FromValue(v, t) } -> std::same_as<bool>;
    { ToValue(c) } -> std::same_as<Value>;
};
// A type that contains numbers but has no FIELDS declares this function, which corrects invalid numbers:
//     void Sanitize(T&);
template <class T>
concept HasOwnSanitize = requires(T& t) { Sanitize(t); };

bool FromText(std::string_view text, Vec& result);
std::string ToText(const Vec& value);
bool FromText(std::string_view text, Point& result);
std::string ToText(const Point& value);
bool FromText(std::string_view text, Color& result);
std::string ToText(const Color& value);
double RoundToShortestDecimal(float value);  // converts 0.1f to 0.1 instead of 0.10000000149011612

namespace fields {
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class M>
concept AnyMap = requires(M& m) {
    typename M::key_type;
    typename M::mapped_type;
    m[std::declval<typename M::key_type>()];
};
template <class T>
concept Reference = std::is_pointer_v<T> && (std::derived_from<std::remove_pointer_t<T>, Component> ||
                                             std::same_as<std::remove_pointer_t<T>, Object>);
template <class T>
concept AnyCallback = std::derived_from<T, CallbackBase>;
template <class K>
concept TextKey = std::same_as<K, std::string> || NamedEnum<K>;

template <class T>
bool SetReference(Object& target, T*& reference);  // defined in engine/world/Object.h
template <class T>
bool SetReference(Object& target, std::vector<T*>& listToExtend) {
    T* reference = nullptr;
    if (!SetReference(target, reference)) return false;
    listToExtend.push_back(reference);
    return true;
}
template <class T>
struct IsReferences : std::false_type {};
template <Reference T>
struct IsReferences<std::vector<T>> : std::true_type {};

template <class T>
std::string TypeName() {
    if constexpr (NamedEnum<T>) return NamesOf(T{}).TypeName();
    else if constexpr (std::same_as<T, bool>) return "bool";
    else if constexpr (std::integral<T>) return "whole number";
    else if constexpr (std::floating_point<T>) return "number";
    else if constexpr (std::same_as<T, std::string>) return "text";
    else if constexpr (IsList<T>::value) return "list of " + TypeName<typename T::value_type>();
    else if constexpr (AnyMap<T>) return "map of " + TypeName<typename T::mapped_type>();
    else if constexpr (Reference<T>) return "reference";
    else if constexpr (AnyCallback<T>) return "callback";
    else return "record";
}

// Accepts true, false and integers, also as text. Every integer except 0 is true.
bool ReadBool(const Value& value, bool& result);

// Reads a list, a text such as "a,b,c", or a single element.
template <class List>
bool ReadList(const Value& value, List& result) {
    List elements;
    auto addElement = [&](const Value& v) {
        typename List::value_type element{};
        if (!ReadValue(v, element)) return false;
        elements.push_back(std::move(element));
        return true;
    };
    if (auto* list = value.AsList()) {
        for (auto& v : *list)
            if (!addElement(v)) return false;
    } else if (auto* s = value.AsText()) {
        for (auto& entry : Split(*s, ','))
            if (!addElement(Value(entry))) return false;
    } else if (!addElement(value)) {
        return false;
    }
    result = std::move(elements);
    return true;
}

// Adds the entries of a map to `result`. Maps whose keys are not texts are stored as [{"Key": 5, "Value": …}].
template <class Map>
bool ReadMap(const Value& value, Map& result) {
    auto addEntry = [&](const Value& key, const Value& v) {
        typename Map::key_type k{};
        typename Map::mapped_type element{};
        if (ReadValue(key, k) && ReadValue(v, element)) result[k] = std::move(element);
    };
    if (auto* map = value.AsMap()) {
        for (auto& [name, v] : *map) addEntry(Value(name), v);
        return true;
    }
    auto* list = value.AsList();
    if (!list) return false;
    for (auto& pair : *list)
        if (pair.FindMember("Key") && pair.FindMember("Value"))
            addEntry(*pair.FindMember("Key"), *pair.FindMember("Value"));
    return true;
}

template <class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, bool>;
// Whether a number is within its valid range, or an enumeration has a member with this value. Always true for other
// types.
template <class T>
bool IsValidLoadedValue(const T& value, const T& initialValue = {}) {
    // Returns false for NaN.
    if constexpr (Number<T>) return value >= std::min(initialValue, T(0)) && value <= MaxStoredValue<T>;
    else if constexpr (NamedEnum<T>) return value == initialValue || NamesOf(value).ContainsValue(int(value));
    else return true;
}
void SanitizeFieldsInPlace(const std::vector<Field>& loadedFields, const std::vector<Field>& initialFields);
template <class T>
std::vector<Field> GetFields(const T& object) {
    std::vector<Field> all;
    object.ForEachField([&all](const Field& field) { all.push_back(field); });
    return all;
}
}  // namespace fields

template <class T>
void SanitizeLoadedData(T& value, const T& initialValue) {
    using namespace fields;
    if constexpr (HasOwnSanitize<T>) {
        Sanitize(value);
    } else if constexpr (IsList<T>::value) {
        using Entry = typename T::value_type;
        if constexpr (std::same_as<Entry, bool>) return;
        else {
            std::erase_if(value, [](const Entry& entry) { return !IsValidLoadedValue(entry); });
            for (Entry& entry : value) ::SanitizeLoadedData(entry);
        }
    } else if constexpr (AnyMap<T>) {
        std::erase_if(value, [](const auto& entry) {
            return !IsValidLoadedValue(entry.first) || !IsValidLoadedValue(entry.second);
        });
        for (auto& [key, entry] : value) ::SanitizeLoadedData(entry);
    } else if constexpr (HasFields<T>) {
        fields::SanitizeFieldsInPlace(GetFields(value), GetFields(initialValue));
    } else if (!IsValidLoadedValue(value, initialValue)) {
        value = initialValue;
    }
}

template <class T>
bool ReadValue(const Value& value, T& result) {
    using namespace fields;
    if constexpr (Reference<T>) {
        return false;
    } else if constexpr (HasOwnValue<T>) {
        return FromValue(value, result);
    } else if constexpr (std::same_as<T, bool>) {
        return ReadBool(value, result);
    } else if constexpr (NamedEnum<T>) {
        if (auto* s = value.AsText()) {
            auto member = NamesOf(T{}).ParseMember(*s);
            if (!member) return false;
            result = T(*member);
            return true;
        }
        const std::optional<int64_t> n = value.ToInteger();
        if (n) result = T(*n);
        return n.has_value();
    } else if constexpr (std::integral<T> && std::is_unsigned_v<T>) {
        const std::optional<uint64_t> n = value.ToUnsigned();
        const bool fits = n && std::in_range<T>(*n);
        if (fits) result = T(*n);
        return fits;
    } else if constexpr (std::integral<T>) {
        const std::optional<int64_t> n = value.ToInteger();
        const bool fits = n && std::in_range<T>(*n);
        if (fits) result = T(*n);
        return fits;
    } else if constexpr (std::floating_point<T>) {
        const std::optional<double> d = value.ToNumber();
        if (d) result = T(*d);
        return d.has_value();
    } else if constexpr (std::same_as<T, std::string>) {
        if (value.AsList() || value.AsMap() || value.IsNull()) return false;
        result = value.ToText();
        return true;
    } else if constexpr (HasOwnText<T> && !HasFields<T>) {
        auto* s = value.AsText();
        return s && FromText(*s, result);
    } else if constexpr (IsList<T>::value) {
        return ReadList(value, result);
    } else if constexpr (AnyMap<T>) {
        return ReadMap(value, result);
    } else if constexpr (HasFields<T>) {
        if constexpr (HasOwnText<T>)
            if (auto* s = value.AsText()) return FromText(*s, result);
        if (!value.AsMap()) return false;
        result.ForEachField([&](const Field& f) {
            if (auto* v = value.FindMember(f.Name)) f.SetValue(*v);
        });
        return true;
    } else {
        static_assert(HasFields<T>, "this type cannot be a field: it needs FIELDS or its own FromText() and ToText()");
    }
}

template <class T>
Value MakeValue(const T& source) {
    using namespace fields;
    if constexpr (Reference<T>) return Value();
    else if constexpr (HasOwnValue<T>) return ToValue(source);
    else if constexpr (std::same_as<T, bool>) return Value(source);
    else if constexpr (NamedEnum<T>) return Value(GetEnumName(source));
    else if constexpr (std::integral<T> && std::is_unsigned_v<T>) return Value(uint64_t(source));
    else if constexpr (std::integral<T>) return Value(int64_t(source));
    else if constexpr (std::same_as<T, float>) return Value(RoundToShortestDecimal(source));
    else if constexpr (std::floating_point<T>) return Value(double(source));
    else if constexpr (std::same_as<T, std::string>) return Value(source);
    else if constexpr (HasOwnText<T> && !HasFields<T>) return Value(ToText(source));
    else if constexpr (IsList<T>::value) {
        Value::List list;
        for (const typename T::value_type& element : source) list.push_back(MakeValue(element));
        return Value(std::move(list));
    } else if constexpr (AnyMap<T>) {
        if constexpr (TextKey<typename T::key_type>) {
            Value::Map map;
            for (auto& [key, v] : source) map.emplace_back(MakeValue(key).ToText(), MakeValue(v));
            return Value(std::move(map));
        } else {
            if (source.empty()) return Value(Value::Map());  // an empty map is written as {} for all key types
            Value::List list;
            for (auto& [key, v] : source)
                list.push_back(Value(Value::Map{{"Key", MakeValue(key)}, {"Value", MakeValue(v)}}));
            return Value(std::move(list));
        }
    } else {
        Value::Map map;
        source.ForEachField([&](const Field& f) { map.emplace_back(std::string(f.Name), f.GetValue()); });
        return Value(std::move(map));
    }
}

template <class T>
const ValueType& GetValueType() {
    static const ValueType type = [] {
        ValueType t;
        t.Name = fields::TypeName<T>();
        t.IsList = fields::IsList<T>::value;
        if constexpr (NamedEnum<T>) t.Names = &NamesOf(T{});
        if constexpr (fields::AnyCallback<T>) {
            t.GetCallback = [](void* field) -> CallbackBase* { return static_cast<T*>(field); };
        } else if constexpr (fields::Reference<T> || fields::IsReferences<T>::value) {
            t.SetReference = [](Object& found, void* to) { return fields::SetReference(found, *static_cast<T*>(to)); };
        } else {
            t.Read = [](const Value& from, void* to) { return ReadValue(from, *static_cast<T*>(to)); };
            t.Write = [](const void* from) { return MakeValue(*static_cast<const T*>(from)); };
            t.Sanitize = [](void* value, const void* initialValue) {
                SanitizeLoadedData(*static_cast<T*>(value), *static_cast<const T*>(initialValue));
            };
        }
        return t;
    }();
    return type;
}

// These frequent types are compiled only once, in Fields.cpp.
extern template const ValueType& GetValueType<bool>();
extern template const ValueType& GetValueType<int>();
extern template const ValueType& GetValueType<float>();
extern template const ValueType& GetValueType<std::string>();
