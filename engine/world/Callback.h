#pragma once
#include "engine/world/ComponentType.h"
#include "engine/world/Ref.h"

// Base class of the callbacks in components, such as Callback<> Click or Callback<Collider&> Enter. Templates and code
// can connect them to methods.
class CallbackBase {
public:
    explicit CallbackBase(const std::type_info* payload) : payload(payload) {}

    // Returns an error message if the action cannot be bound to this callback, or an empty string.
    std::string GetBindingError(const Action& action, bool hasArgument) const;
    void Bind(Component& target, const Action& action, Value argument);
    void Clear() { calls.clear(); }
    explicit operator bool() const { return !calls.empty(); }

protected:
    void Call(void* payload) const {
        auto currentCalls = calls;  // copied, because a call can connect further methods or destroy this object
        for (auto& call : currentCalls) call(payload);
    }
    std::vector<std::function<void(void*)>> calls;

private:
    const std::type_info* payload;
};

template <class P = void>
class Callback : public CallbackBase {
public:
    Callback() : CallbackBase(&typeid(P)) {}
    void operator()(P payload) const { Call(const_cast<void*>(static_cast<const void*>(&payload))); }

    // Adds a method to call. The method is skipped after its component has been destroyed.
    template <class T>
    void Connect(T& target, void (T::*method)(P)) {
        calls.push_back([reference = Ref<T>(target), method](void* payload) {
            if (T* component = reference) (component->*method)(*static_cast<std::remove_reference_t<P>*>(payload));
        });
    }
};

template <>
class Callback<void> : public CallbackBase {
public:
    Callback() : CallbackBase(nullptr) {}
    void operator()() const { Call(nullptr); }

    template <class T>
    void Connect(T& target, void (T::*method)()) {
        calls.push_back([reference = Ref<T>(target), method](void*) {
            if (T* component = reference) (component->*method)();
        });
    }
    // Adds a method that is always called with the same argument.
    template <class T, class A>
    void Connect(T& target, void (T::*method)(A), std::type_identity_t<A> argument) {
        calls.push_back([reference = Ref<T>(target), method, argument](void*) {
            if (T* component = reference) (component->*method)(argument);
        });
    }
};
