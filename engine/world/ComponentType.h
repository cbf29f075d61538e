#pragma once
#include <functional>
#include <map>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/base/Fields.h"

class Component;

// A method that templates can bind to a callback, such as click=OnSelectLevel(Hard).
struct Action {
    std::string_view Name;
    const std::type_info* Payload = nullptr;  // type of the argument that the callback must provide; null = none
    // Type of the argument that the template must provide in brackets, or null if there is none.
    const ValueType* Argument = nullptr;
    std::function<void(Component&, void* payload, const Value& argument)> Call;
};
using ActionVisitor = std::function<void(Action)>;

// Describes a component class at run time.
struct ComponentType {
    std::string Name;
    const size_t Number = Count++;  // index among all types
    const ComponentType* Base = nullptr;
    std::function<std::unique_ptr<Component>()> Create;
    std::function<void(const Component&, const FieldVisitor&)> OwnFields;
    std::function<void(const ActionVisitor&)> OwnActions;
    std::vector<std::pair<std::string, std::string>> Presets;  // field values that an alias of the class sets
    // Whether the class overrides Update() and LateUpdate(). Both are true until the first call shows that the method
    // is not overridden. Components of a class that overrides neither of them are not updated any more.
    mutable bool HasUpdate = true, HasLateUpdate = true;

    // Controls whether templates and styles can set a field of this class, such as a size or color, without naming the
    // component.
    enum class StyleAccess {
        No,
        AddsComponent,  // yes; if the component is missing, the setting adds it
        FillsExisting,  // yes; if the component is missing, only a setting from a template adds it, not one from a
                        // style
    } Styles = StyleAccess::No;

    // Calls `visit` for each field, starting with those of the base class.
    void ForEachField(const Component& component, const FieldVisitor& visit) const;
    // Finds a field by its name, ignoring the case of the first letter. Returns nullopt if it does not exist.
    std::optional<Field> FindField(const Component& component, std::string_view name) const;
    std::optional<Action> FindAction(std::string_view name) const;
    bool HasActions() const { return OwnActions || (Base && Base->HasActions()); }
    std::unique_ptr<Component> CreateWithPresetFieldValues() const;

    // Returns all registered types, sorted by name.
    static std::vector<const ComponentType*> GetAll();
    // Returns nullptr if there is no class with this name.
    static const ComponentType* Find(std::string_view name);
    static void Register(const ComponentType& type);

    inline static size_t Count = 0;
    // Offset of the base class or interface T in each component class, by type index. See Component::As().
    template <class T>
    inline static std::vector<ptrdiff_t> OffsetsOf;
};

template <class T>
ComponentType& GetComponentType();

// Registers a component class, so that templates can use its name, such as COMPONENT(Flame). COMPONENT(EnemyBullBoss,
// Enemy) also inherits the fields and actions of the base class Enemy.
#define COMPONENT(Class, ...) \
    [[maybe_unused]] static const bool known##Class = RegisterComponent<Class __VA_OPT__(, ) __VA_ARGS__>(#Class)
// Registers an alias of a component class with its own field values, such as COMPONENT_AS(UITitanShop, EventShop,
// {"Event", "Titan"}).
#define COMPONENT_AS(Name, Class, ...) \
    [[maybe_unused]] static const bool known##Name = RegisterAlias<Class>(#Name, {__VA_ARGS__})
// Sets the StyleAccess of a component class, such as STYLE_ACCESS(Image, AddsComponent). Templates can then set its
// fields, such as a color, without naming the class.
#define STYLE_ACCESS(Class, access) \
    [[maybe_unused]] static const bool styleAccess##Class = SetStyleAccess<Class>(ComponentType::StyleAccess::access)
// Lists the methods that templates can bind to callbacks, such as ACTIONS(Play, OnTouch). A method has no parameter,
// takes the callback's argument by reference, or takes a value that the template provides.
#define ACTIONS(...)                                        \
    template <class Self>                                   \
    static void ForEachAction(const ActionVisitor& visit) { \
        ACTIONS_EACH(__VA_ARGS__)                           \
    }

#define ACTIONS_EACH(...) __VA_OPT__(ACTIONS_SCAN(ACTIONS_NEXT(__VA_ARGS__)))
#define ACTIONS_NEXT(method, ...)              \
    visit(MakeAction(#method, &Self::method)); \
    __VA_OPT__(ACTIONS_AGAIN ACTIONS_BRACKETS(__VA_ARGS__))
#define ACTIONS_BRACKETS ()
#define ACTIONS_AGAIN() ACTIONS_NEXT
// Each scan expands one more method name. The nested macros allow 85 names.
#define ACTIONS_SCAN(...) ACTIONS_SCAN3(ACTIONS_SCAN3(ACTIONS_SCAN3(ACTIONS_SCAN3(__VA_ARGS__))))
#define ACTIONS_SCAN3(...) ACTIONS_SCAN2(ACTIONS_SCAN2(ACTIONS_SCAN2(ACTIONS_SCAN2(__VA_ARGS__))))
#define ACTIONS_SCAN2(...) ACTIONS_SCAN1(ACTIONS_SCAN1(ACTIONS_SCAN1(ACTIONS_SCAN1(__VA_ARGS__))))
#define ACTIONS_SCAN1(...) __VA_ARGS__

template <class T>
Action MakeAction(const char* name, void (T::*method)()) {
    return {name, nullptr, nullptr, [method](Component& c, void*, const Value&) { (static_cast<T&>(c).*method)(); }};
}
template <class T, class P>
Action MakeAction(const char* name, void (T::*method)(P)) {
    if constexpr (std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>) {
        return {name, &typeid(P), nullptr, [method](Component& c, void* payload, const Value&) {
                    (static_cast<T&>(c).*method)(*static_cast<std::remove_reference_t<P>*>(payload));
                }};
    } else {
        using Plain = std::remove_cvref_t<P>;
        return {name, nullptr, &GetValueType<Plain>(), [method](Component& c, void*, const Value& text) {
                    Plain argument{};
                    ReadValue(text, argument);
                    (static_cast<T&>(c).*method)(argument);
                }};
    }
}

namespace components {
// Whether a class declares this member function itself instead of inheriting it.
template <class T, class F>
struct IsOwnMethod : std::false_type {};
template <class T, class R, class... A>
struct IsOwnMethod<T, R (T::*)(A...) const> : std::true_type {};
}  // namespace components

template <class T>
ComponentType& GetComponentType() {
    static ComponentType type = [] {
        ComponentType t;
        t.Create = [] { return std::unique_ptr<Component>(new T); };
        if constexpr (requires(const T& c, const FieldVisitor& v) { c.ForEachField(v); }) {
            if constexpr (components::IsOwnMethod<T, decltype(&T::template ForEachField<void>)>::value)
                t.OwnFields = [](const Component& c, const FieldVisitor& v) {
                    static_cast<const T&>(c).T::ForEachField(v);
                };
        }
        if constexpr (requires(const ActionVisitor& v) { T::template ForEachAction<T>(v); })
            t.OwnActions = [](const ActionVisitor& v) { T::template ForEachAction<T>(v); };
        return t;
    }();
    return type;
}

template <class T, class Base = void>
bool RegisterComponent(const char* name) {
    ComponentType& type = GetComponentType<T>();
    type.Name = name;
    if constexpr (!std::is_void_v<Base>) type.Base = &GetComponentType<Base>();
    ComponentType::Register(type);
    return true;
}

template <class T>
bool SetStyleAccess(ComponentType::StyleAccess access) {
    GetComponentType<T>().Styles = access;
    return true;
}

template <class T>
bool RegisterAlias(const char* aliasName, std::vector<std::pair<std::string, std::string>> presetFieldValues) {
    static std::vector<std::unique_ptr<ComponentType>> named;
    named.push_back(std::make_unique<ComponentType>());
    ComponentType& type = *named.back();
    type.Name = aliasName;
    type.Base = &GetComponentType<T>();
    type.Create = GetComponentType<T>().Create;
    type.Presets = std::move(presetFieldValues);
    ComponentType::Register(type);
    return true;
}
