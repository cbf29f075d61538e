#pragma once
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// What the device's back key can be handed to.
class IAndroidBackButtonClickable {
public:
    virtual ~IAndroidBackButtonClickable() = default;
    // True: it was handled, and the entry may go. False: the entry stays, and the press does not count.
    virtual bool AndroidBackClick() = 0;
};

// Remembers what the back key reaches: always the last entry. Each scene has one.
class AndroidBackButton {
public:
    bool IsDisable = false;          // the key does nothing
    std::function<bool()> CanClick;  // if set, the key works only while the answer is yes
    Callback<> OnClick;              // after each press that was handled

    void Add(Object& key, IAndroidBackButtonClickable& clickable);
    // The callback answers as AndroidBackClick does; one that answers nothing has handled the press.
    template <std::invocable F>
    void Add(Object& key, F callback) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>)
            list.push_back({key, [callback] {
                                callback();
                                return true;
                            }});
        else list.push_back({key, callback});
    }
    // Removes the lowest entry of that key.
    void Remove(const Object& key);
    void Clear() { list.clear(); }

    // The key does nothing until the hold is given back.
    Hold TurnOff() { return off.Take(); }
    bool IsOff() const { return IsDisable || off; }

    int Count() const { return int(list.size()); }
    std::vector<Object*> Keys() const;
    // The names of the keys, each followed by ",".
    std::string ToString() const;

    // Looks whether the key went down; the scene's root calls it once a step.
    void Update();

private:
    struct Data {
        Ref<Object> Key;
        std::function<bool()> Callback;
    };
    std::vector<Data> list;
    Reasons off;
};
