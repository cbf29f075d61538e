#pragma once
#include "engine/screen/TapSequence.h"
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// Interface for objects that handle the device's back key.
class IAndroidBackButtonClickable {
public:
    virtual ~IAndroidBackButtonClickable() = default;
    // Handles a press. Returns false to keep the entry and to treat the press as unhandled.
    virtual bool AndroidBackClick() = 0;
    // Whether the press has an effect that the player cannot undo. Such a press is accepted later, see
    // GetReactionTime().
    virtual bool IsIrreversible() const { return false; }
};

// The stack of objects that handle the back key. Only the top entry receives a press, and only after the player has had
// time to see it. Each scene has its own stack.
class AndroidBackButton {
public:
    bool IsDisable = false;  // disables the back key
    Callback<> OnClick;      // called after each handled press

    void Add(Object& key, IAndroidBackButtonClickable& handler);
    // Adds a callback as the handler. It returns the same result as AndroidBackClick(), or void if it handles every
    // press.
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
    // Removes the oldest entry for `key`.
    void Remove(const Object& key);
    void Clear() { list.clear(); }

    // Disables the back key until the returned hold is released.
    Hold Disable() { return disabled.Acquire(); }
    bool IsDisabled() const { return IsDisable || disabled; }

    int GetCount() const { return int(list.size()); }
    std::vector<Object*> GetKeys() const;
    // Returns the names of all keys, each followed by a comma.
    std::string ToString() const;

    // Whether the top entry accepts a press. It must have been the top entry for GetReactionTime(). An irreversible
    // action also ignores a press that continues a quick series.
    bool AcceptsPress() const;
    // Returns how long the player needs to see the top entry before a press is accepted, in real seconds.
    double GetReactionTime() const;

    // Checks whether the back key was pressed. The scene's root calls this in every step.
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
    int addedCount = 0;          // number of entries added so far
    int topNumber = 0;           // number of the top entry; 0 = empty stack
    double topEntryShownAt = 0;  // real time at which this entry reached the top
};
