// Loads and stores the state of the game's own clock.
#include "framework/ClockState.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"

namespace {
constexpr const char* Key = "UnbiasedTime";
constexpr const char* OldKeys = "UnbiasedTime.";  // prefix; the first release stored each field under its own key

// The stored text and its parsed content, cached because the game asks for the time very often.
std::string cachedText;
ClockState cachedState;

ClockState ReadOldKeys() {
    ClockState state;
    state.ForEachField([](const Field& field) {
        const std::string text = Preferences::GetText(OldKeys + std::string(field.Name));
        std::string error;
        if (!field.SetValue(text)) field.SetValue(ParseJson(text, error));  // only the last field is stored as JSON
    });
    return state;
}

ClockState Parse(const std::string& text) {
    ClockState state;
    std::string error;
    if (text.empty()) state = ReadOldKeys();
    else if (!ReadValue(ParseJson(text, error), state)) LogError("[UnbiasedTime] The clock cannot be read: " + error);
    const bool isDamaged = state.DeviceStart == DateTime();
    if (isDamaged) state.Saved.BootId = state.Confirmed.BootId = 0;  // continues as if the device had restarted
    return state;
}
}  // namespace

const ClockState& GetClockState() {
    const std::string text = Preferences::GetText(Key);
    const bool isCached = !text.empty() && text == cachedText;
    if (!isCached) StoreClockState(Parse(text));  // the game has started, or another profile was opened
    // Nothing tells the game that the device was restarted. So the first call after a restart continues the clock.
    const bool hasRestarted = cachedState.Saved.BootId != Clock::GetBootId();
    if (hasRestarted) {
        ClockState continuedState = cachedState;
        continuedState.ContinueAfterRestart();
        StoreClockState(continuedState);
    }
    return cachedState;
}

void StoreClockState(const ClockState& state) {
    cachedState = state;
    cachedText = ToJson(MakeValue(state));
    Preferences::Set(Key, cachedText);
    for (const std::string& oldKey : Preferences::GetKeys(OldKeys)) Preferences::Delete(oldKey);
}
