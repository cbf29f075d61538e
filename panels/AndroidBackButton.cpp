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

void AndroidBackButton::Remove(const Object& handlerOwner) {
    auto entry =
        std::ranges::find_if(list, [&handlerOwner](const Data& data) { return data.Key.Get() == &handlerOwner; });
    if (entry != list.end()) list.erase(entry);
}

std::vector<Object*> AndroidBackButton::GetHandlerOwners() const {
    std::vector<Object*> owners;
    for (const Data& entry : list) owners.push_back(entry.Key);
    return owners;
}

std::string AndroidBackButton::ToString() const {
    std::string names;
    for (const Object* owner : GetHandlerOwners()) names += (owner ? owner->Name : "") + ",";
    return names;
}

double AndroidBackButton::GetInputDelay() const {
    if (list.empty() || !list.back().IsIrreversible()) return Reaction::GlanceTime;
    // During a series of presses, the delay is longer, because the press may be meant for a panel that has just closed.
    return pressHistory.IsOngoing() ? Reaction::ReadingTime : Reaction::GlanceTime + Reaction::TapReactionTime;
}

bool AndroidBackButton::AcceptsPress() const {
    bool hasPlayerSeenTopEntry =
        !list.empty() && list.back().Number == topNumber && Time::RealTimeNow() >= topEntryShownAt + GetInputDelay();
    if (!hasPlayerSeenTopEntry) return false;
    return !list.back().IsIrreversible() || pressHistory.IsDeliberateTap(topEntryShownAt, true);
}

void AndroidBackButton::Update() {
    UpdateTopHandler();
    if (!Input::WasKeyPressed(Key::Escape) || IsDisabled()) return;
    bool isAccepted = AcceptsPress();
    pressHistory.AddTap(isAccepted);
    if (isAccepted) CallTopHandler();
}

void AndroidBackButton::UpdateTopHandler() {
    std::erase_if(list, [](const Data& entry) { return !entry.Key; });
    int previousTopNumber = topNumber;
    topNumber = list.empty() ? 0 : list.back().Number;
    if (topNumber != previousTopNumber || IsDisabled()) topEntryShownAt = Time::RealTimeNow();
}

void AndroidBackButton::CallTopHandler() {
    Data topEntry = list.back();  // copy, because the handler may change the list
    bool isHandled = topEntry.Callback && topEntry.Callback();
    if (!isHandled) return;
    OnClick();
    // Removes the handled entry if it is still in the stack. A closing panel has already removed one entry, but a panel
    // that was shown twice has two.
    if (topEntry.Key) Remove(*topEntry.Key);
}
