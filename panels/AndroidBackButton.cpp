#include "panels/AndroidBackButton.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Reaction.h"

void AndroidBackButton::Add(Object& key, IAndroidBackButtonClickable& handler) {
    Ref to(handler);
    list.push_back({key, [to] { return to && to->AndroidBackClick(); }, ++addedCount,
                    [to] { return to && to->IsIrreversible(); }});
}

void AndroidBackButton::Remove(const Object& key) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& entry) { return entry.Key.Get() == &key; });
    if (found != list.end()) list.erase(found);
}

std::vector<Object*> AndroidBackButton::GetKeys() const {
    std::vector<Object*> keys;
    for (auto& entry : list) keys.push_back(entry.Key);
    return keys;
}

std::string AndroidBackButton::ToString() const {
    std::string text;
    for (Object* key : GetKeys()) text += (key ? key->Name : "") + ",";
    return text;
}

double AndroidBackButton::GetReactionTime() const {
    if (list.empty() || !list.back().IsIrreversible()) return Reaction::GlanceTime;
    // Who goes on pressing meant something else by his last press.
    return pressHistory.IsOngoing() ? Reaction::ReadingTime : Reaction::GlanceTime + Reaction::TapReactionTime;
}

bool AndroidBackButton::AcceptsPress() const {
    bool isKnown =
        !list.empty() && list.back().Number == lastNumber && Time::RealNow() >= lastEntryShownAt + GetReactionTime();
    return isKnown && (!list.back().IsIrreversible() || pressHistory.IsDeliberateTap(lastEntryShownAt, true));
}

void AndroidBackButton::Update() {
    std::erase_if(list, [](auto& entry) { return !entry.Key; });
    int number = list.empty() ? 0 : list.back().Number;
    if (std::exchange(lastNumber, number) != number || IsDisabled()) lastEntryShownAt = Time::RealNow();
    if (!Input::WasPressed(Key::Escape) || IsDisabled()) return;
    bool isHeard = AcceptsPress();
    pressHistory.AddTap(isHeard, false);
    if (!isHeard) return;
    Data last = list.back();  // a copy: the handler may change the list
    if (!last.Callback || !last.Callback()) return;
    OnClick();
    if (last.Key) Remove(*last.Key);  // a panel shown twice has a second entry
}
