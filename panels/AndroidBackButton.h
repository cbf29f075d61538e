#pragma once
#include "engine/screen/TapSequence.h"
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// Interface for objects that handle the device's back key.
class IAndroidBackButtonClickable {
public:
    virtual ~IAndroidBackButtonClickable() = default;
    // Called when the player presses the back key. Returns true if the press was handled. The entry is then removed
    // from the stack.
    virtual bool AndroidBackClick() = 0;
    // Whether the press has an effect that the player cannot undo. Such a press is accepted only after a longer delay.
    virtual bool IsBackActionIrreversible() const { return false; }
};

// The stack of objects that handle the back key. Only the top entry receives a press, and only after the player has had
// time to see it. Each scene has its own stack.
class AndroidBackButton {
public:
    bool IsDisable = false;  // disables the back key
    Callback<> OnClick;      // called after each handled press

    void Add(Object& owner, IAndroidBackButtonClickable& handler);
    // Adds a callback that handles the back key. The callback returns whether it has handled the press, or void if it
    // handles every press.
    template <std::invocable F>
    void Add(Object& owner, F onBackPressed) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>)
            list.push_back({owner,
                            [onBackPressed] {
                                onBackPressed();
                                return true;
                            },
                            ++addedCount});
        else list.push_back({owner, onBackPressed, ++addedCount});
    }
    // Removes the oldest entry that was added for the object `handlerOwner`.
    void Remove(const Object& handlerOwner);
    void Clear() { list.clear(); }

    // Disables the back key until the returned hold is released.
    ScopedHold Disable() { return disabled.SetTemporarily(); }
    bool IsDisabled() const { return IsDisable || disabled; }

    int GetHandlerCount() const { return int(list.size()); }
    std::vector<Object*> GetHandlerOwners() const;
    // Returns the names of the objects in the stack, each followed by a comma.
    std::string ToString() const;

    // Whether the top entry would handle a press of the back key now. The player needs time to see the entry's panel:
    // - Most entries handle presses GlanceTime after they have reached the top of the stack.
    // - Irreversible actions wait for another TapReactionTime.
    // - While the player presses the key repeatedly, irreversible actions wait until the presses end. If the player
    //   pressed the key for the first time after the entry had reached the top, they only wait for ReadingTime.
    bool AcceptsPress() const;
    // Returns how long an entry must be at the top of the stack before it handles a press, in real seconds.
    double GetInputDelay() const;

    // Passes a press of the back key to the top entry. The scene's root calls this in every step of the game loop.
    void Update();

private:
    struct Data {
        Ref<Object> Key;
        std::function<bool()> Callback;
        int Number;
        std::function<bool()> IsIrreversible = [] { return false; };
    };
    // Removes the entries of destroyed objects, and restarts the input delay if there is a new top entry.
    void UpdateTopHandler();
    void CallTopHandler();

    std::vector<Data> list;
    HeldFlag disabled;
    TapSequence pressHistory;
    int addedCount = 0;          // number of entries added so far
    int topNumber = 0;           // number of the top entry; 0 = empty stack
    double topEntryShownAt = 0;  // real time at which the top entry reached the top
};
