#pragma once
#include "engine/screen/TapSequence.h"
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// What the device's back key can be handed to.
class IAndroidBackButtonClickable {
public:
    virtual ~IAndroidBackButtonClickable() = default;
    // True: it was handled, and the entry may go. False: the entry stays, and the press does not count.
    virtual bool AndroidBackClick() = 0;
    // Whether the press takes something that is not given back, as a button may: see Touchable.
    virtual bool IsIrreversible() const { return false; }
};

// Remembers what the back key reaches: always the last entry, once that has been in sight. Each scene has one.
class AndroidBackButton {
public:
    bool IsDisable = false;  // the key does nothing
    Callback<> OnClick;      // after each press that was handled

    void Add(Object& key, IAndroidBackButtonClickable& handler);
    // The callback answers as AndroidBackClick does; one that answers nothing has handled the press.
    template <std::invocable F>
    void Add(Object& key, F callback) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>)
            list.push_back({key,
                            [callback] {
                                callback();
                                return true;
                            },
                            ++addedCount});
        else list.push_back({key, callback, ++addedCount});
    }
    // Removes the lowest entry of that key.
    void Remove(const Object& key);
    void Clear() { list.clear(); }

    // The key does nothing until the hold is given back.
    Hold Disable() { return disabled.Acquire(); }
    bool IsDisabled() const { return IsDisable || disabled; }

    int GetCount() const { return int(list.size()); }
    std::vector<Object*> GetKeys() const;
    // The names of the keys, each followed by ",".
    std::string ToString() const;

    // Whether a press would reach the last entry now: it has been there for a glance. If the press takes something,
    // that is a little longer, and a second for who has pressed something else away just now.
    bool AcceptsPress() const;
    // Real seconds after which a person knows what a press would do now.
    double GetReactionTime() const;

    // Looks whether the key went down; the scene's root calls it once a step.
    void Update();

private:
    struct Data {
        Ref<Object> Key;
        std::function<bool()> Callback;
        int Number;
        std::function<bool()> IsIrreversible = [] { return false; };
    };
    std::vector<Data> list;
    HeldFlag disabled;
    TapSequence pressHistory;
    int addedCount = 0;           // entries so far
    int lastNumber = 0;           // of the last entry
    double lastEntryShownAt = 0;  // the real time since when it has been the last
};
