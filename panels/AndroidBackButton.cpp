#include "panels/AndroidBackButton.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Reaction.h"

void AndroidBackButton::Add(Object& owner, IAndroidBackButtonClickable& handler) {
    Ref handlerRef(handler);
    list.push_back({owner, [handlerRef] { return handlerRef && handlerRef->AndroidBackClick(); }, ++addedCount,
                    [handlerRef] { return handlerRef && handlerRef->IsBackActionIrreversible(); }});
}

void AndroidBackButton::Remove(const Object& owner) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& entry) { return entry.Key.Get() == &owner; });
    if (found != list.end()) list.erase(found);
}

std::vector<Object*> AndroidBackButton::GetHandlerOwners() const {
    std::vector<Object*> keys;
    for (auto& entry : list) keys.push_back(entry.Key);
    return keys;
}

std::string AndroidBackButton::ToString() const {
    std::string text;
    for (Object* key : GetHandlerOwners()) text += (key ? key->Name : "") + ",";
    return text;
}

double AndroidBackButton::GetInputDelay() const {
    if (list.empty() || !list.back().IsIrreversible()) return Reaction::GlanceTime;
    // During a series of presses, the delay is longer, because the press may be meant for a panel that has just closed.
    return pressHistory.IsOngoing() ? Reaction::ReadingTime : Reaction::GlanceTime + Reaction::TapReactionTime;
}

bool AndroidBackButton::AcceptsPress() const {
    bool isKnown = !list.empty() && list.back().Number == topNumber &&
                   Time::NowIncludingPauses() >= topEntryShownAt + GetInputDelay();
    return isKnown && (!list.back().IsIrreversible() || pressHistory.IsDeliberateTap(topEntryShownAt, true));
}

void AndroidBackButton::Update() {
    std::erase_if(list, [](auto& entry) { return !entry.Key; });
    int number = list.empty() ? 0 : list.back().Number;
    bool hasTopChanged = topNumber != number;
    topNumber = number;
    if (hasTopChanged || IsDisabled()) topEntryShownAt = Time::NowIncludingPauses();
    if (!Input::WasKeyPressed(Key::Escape) || IsDisabled()) return;
    bool isAccepted = AcceptsPress();
    pressHistory.AddTap(isAccepted, false);
    if (!isAccepted) return;
    Data top = list.back();  // copy, because the handler may change the list
    if (!top.Callback || !top.Callback()) return;
    OnClick();
    // Removes the handled entry. A panel removes one entry itself when it closes, but has two if it was shown twice.
    if (top.Key) Remove(*top.Key);
}
