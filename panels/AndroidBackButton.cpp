#include "panels/AndroidBackButton.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Reaction.h"

void AndroidBackButton::Add(Object& key, IAndroidBackButtonClickable& clickable) {
    Ref to(clickable);
    list.push_back(
        {key, [to] { return to && to->AndroidBackClick(); }, ++added, [to] { return to && to->IsTaking(); }});
}

void AndroidBackButton::Remove(const Object& key) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& entry) { return entry.Key.Get() == &key; });
    if (found != list.end()) list.erase(found);
}

std::vector<Object*> AndroidBackButton::Keys() const {
    std::vector<Object*> keys;
    for (auto& entry : list) keys.push_back(entry.Key);
    return keys;
}

std::string AndroidBackButton::ToString() const {
    std::string text;
    for (Object* key : Keys()) text += (key ? key->Name : "") + ",";
    return text;
}

double AndroidBackButton::SecondsToSee() const {
    if (list.empty() || !list.back().IsTaking()) return Reaction::GlanceTime;
    // Who goes on pressing meant something else by his last press.
    return presses.IsOngoing() ? Reaction::ReadingTime : Reaction::GlanceTime + Reaction::TapReactionTime;
}

bool AndroidBackButton::IsHeard() const {
    bool isKnown = !list.empty() && list.back().Number == lastNumber && Time::RealNow() >= lastSince + SecondsToSee();
    return isKnown && (!list.back().IsTaking() || presses.IsDeliberateTap(lastSince, true));
}

void AndroidBackButton::Update() {
    std::erase_if(list, [](auto& entry) { return !entry.Key; });
    int number = list.empty() ? 0 : list.back().Number;
    if (std::exchange(lastNumber, number) != number || IsOff()) lastSince = Time::RealNow();
    if (!Input::WasPressed(Key::Escape) || IsOff()) return;
    bool isHeard = IsHeard();
    presses.AddTap(isHeard, false);
    if (!isHeard) return;
    Data last = list.back();  // a copy: the handler may change the list
    if (!last.Callback || !last.Callback()) return;
    OnClick();
    if (last.Key) Remove(*last.Key);  // a panel shown twice has a second entry
}
