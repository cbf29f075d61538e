#pragma once
#include "engine/world/ComponentType.h"
#include "engine/world/Ref.h"

// What a component tells whoever its template or its user has bound to it: Callback<> Click; Callback<Collider&> Enter.
class CallbackBase {
public:
    explicit CallbackBase(const std::type_info* payload) : payload(payload) {}

    // Says what is wrong with binding this action, or nothing.
    std::string GetBindingError(const Action& action, bool hasArgument) const;
    void Bind(Component& target, const Action& action, Value argument);
    void Clear() { calls.clear(); }
    explicit operator bool() const { return !calls.empty(); }

protected:
    void Call(void* payload) const {
        auto walked = calls;  // a call may bind, or end the object
        for (auto& call : walked) call(payload);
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

    // Calls a method too, as long as its component is there.
    template <class T>
    void Connect(T& target, void (T::*method)(P)) {
        calls.push_back([to = Ref<T>(target), method](void* payload) {
            if (T* t = to) (t->*method)(*static_cast<std::remove_reference_t<P>*>(payload));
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
        calls.push_back([to = Ref<T>(target), method](void*) {
            if (T* t = to) (t->*method)();
        });
    }
    // The same with a value that the method is always handed.
    template <class T, class A>
    void Connect(T& target, void (T::*method)(A), std::type_identity_t<A> argument) {
        calls.push_back([to = Ref<T>(target), method, argument](void*) {
            if (T* t = to) (t->*method)(argument);
        });
    }
};
