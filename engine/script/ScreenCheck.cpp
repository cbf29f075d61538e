/*
 * Looks for a fault in the current state of the game: a logged error, a truncated text, or a term
 * without a translation. FindFault() returns the first one it meets, or an empty string. The terms
 * come from a handler that collects them between calls while the check exists.
 */
#include "engine/script/ScreenCheck.h"

#include "engine/device/Translations.h"
#include "engine/screen/Text.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
// Returns the name of the panel that has this box as its content, or an empty string.
std::string GetPanelName(const VisibleBox& box) {
    const Object& object = box.SourceBox->Owner();
    // The width tells panels from smaller objects called "content": on a screen 1080 wide, a box
    // 600 wide does not count.
    const bool isPanelContent = object.Name == "content" && box.SourceBox->GetLayoutSize().X >= Screen::Size().X;
    return isPanelContent ? object.Parent()->Name : "";
}

bool IsCut(Text& text) { return !text.GetShownText().empty() && text.IsTruncated(); }
}  // namespace

ScreenCheck::ScreenCheck() {
    Translations::OnTermRequested = [this](std::string_view term) { requestedTerms.emplace(term); };
}

// The handler holds `this`, so it must not outlast the object.
ScreenCheck::~ScreenCheck() { Translations::OnTermRequested = nullptr; }

std::string ScreenCheck::FindFault() {
    const std::vector<std::string>& errors = Script::GetLoggedErrors();
    if (!errors.empty()) return "logged error: " + errors.front();
    AddDiscovery("scene " + Scenes::GetCurrentSceneName());
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
        const std::string panelName = GetPanelName(box);
        if (!panelName.empty()) AddDiscovery("panel " + panelName);
        Text* text = box.SourceBox->Owner().GetComponent<Text>();
        if (text && IsCut(*text))
            return Script::GetObjectPath(text->Owner()) + " is truncated: \"" + text->GetShownText() + "\"";
    }
    return FindMissingTranslation();
}

std::string ScreenCheck::FindMissingTranslation() {
    for (const std::string& term : requestedTerms) {
        const std::string languages = Translations::GetLanguagesMissingTerm(term);
        if (!languages.empty()) return "the term \"" + term + "\" has no text in " + languages;
    }
    // Only reached if no term lacks a text. After a fault, the terms stay for the next call.
    requestedTerms.clear();
    return "";
}

void ScreenCheck::AddDiscovery(const std::string& name) {
    // While printing is off, names are not remembered, so they can still be printed later.
    const bool isNew = PrintsDiscoveries && discoveries.insert(name).second;
    if (isNew) std::printf("saw %s\n", name.c_str());  // read by tools/monkey
}
