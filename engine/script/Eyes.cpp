// Play script commands and conditions for everything that the player sees.
#include <filesystem>

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Text.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"

namespace {
// Returns the text as the player reads it, without color tags.
std::string GetReadableText(Text& text) {
    return text.Plain ? text.GetShownText() : Script::RemoveTags(text.GetShownText());
}

std::string Quote(const std::vector<std::string>& texts) {
    std::string result;
    for (auto& text : texts) result += (result.empty() ? "\"" : " \"") + text + "\"";
    return result.empty() ? "none" : result;
}

// Throws an error if no object in the game has this name, to find spelling mistakes in scripts.
void RequireKnownName(const std::string& name) {
    std::string first = name.substr(0, name.find_first_of("/#"));
    if (Script::FindObjects(name).empty() && !Template::Find(first) && !ComponentType::Find(first))
        throw ScriptError{"nothing has the name " + name};
}

// Whether any of the objects, or a child of them, is visible.
bool IsAnyVisible(const std::vector<Object*>& objects, const std::vector<VisibleBox>& visibleBoxes) {
    return std::ranges::any_of(visibleBoxes, [&](const VisibleBox& box) {
        bool hasContent = std::ranges::any_of(box.SourceBox->GetVisuals(), &Visual::IsActive);
        auto containsBox = [&](Object* object) { return IsInSubtree(&box.SourceBox->Owner(), *object); };
        return !box.ClipArea.IsEmpty() && hasContent && std::ranges::any_of(objects, containsBox);
    });
}

// Whether the object is a child of a screen, or was opened on one of the screen's layers.
bool IsPanel(const Object& object) {
    const Object* parent = object.Parent();
    return parent->GetComponent<Screen>() ||
           (object.SourceTemplate && parent->Parent() && parent->Parent()->GetComponent<Screen>());
}

const ScriptCondition panel("panel NAME", "the panel or control is at least partly visible", [](ScriptWords& words) {
    std::string name = words.ReadText();
    RequireKnownName(name);
    // Get the boxes only once, because `until` evaluates this condition often.
    std::vector<VisibleBox> visibleBoxes = Screens::GetVisibleBoxes();
    if (IsAnyVisible(Script::FindObjects(name), visibleBoxes)) return ScriptResult{true, name};
    std::string otherPanels;
    for (auto& box : visibleBoxes) {
        Object& object = box.SourceBox->Owner();
        if (IsPanel(object) && IsAnyVisible({&object}, visibleBoxes)) otherPanels += " " + object.Name;
    }
    return ScriptResult{false, "only" + otherPanels};
});

const ScriptCondition hidden("hidden NAME", "the object exists, but is not visible", [](ScriptWords& words) {
    std::string name = words.ReadText();
    std::vector<Object*> objects = Script::FindObjects(name);
    if (objects.empty()) throw ScriptError{"nothing has the name " + name};
    bool isVisible = IsAnyVisible(objects, Screens::GetVisibleBoxes());
    return ScriptResult{!isVisible, isVisible ? "a visible " + name : "no visible part of it"};
});

const ScriptCondition disabled("disabled NAME", "the button is visible, but cannot be pressed", [](ScriptWords& words) {
    std::string name = words.ReadText();
    auto* button = Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Button>();
    if (!button) throw ScriptError{name + " is not a button"};
    bool isEnabled = button->Interactable && button->IsEnabled();
    return ScriptResult{!isEnabled, isEnabled ? "an enabled button" : "a disabled button"};
});

const ScriptCondition text("text NAME \"TEXT\"", "the control shows this text, or the translation \"@KEY;ARGUMENT\"",
                           [](ScriptWords& words) {
                               std::string name = words.ReadText();
                               auto compare = words.ReadComparison();
                               Text* text =
                                   Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Text>();
                               if (!text) throw ScriptError{name + " has no text"};
                               ScriptResult result = compare(GetReadableText(*text));
                               return ScriptResult{result.IsTrue, Quote({result.Actual})};
                           });

ScriptResult CompareTexts(ScriptWords& words) {
    std::vector<std::string> expected, found;
    std::string name = words.ReadText();
    while (words.IsNextWordQuoted()) expected.push_back(words.ReadTranslatedText());
    for (auto& box : Script::FindVisibleBoxes(name))
        if (Text* text = box.SourceBox->Owner().FindComponentInChildren<Text>())
            found.push_back(GetReadableText(*text));
    return {expected == found, Quote(found)};
}
const ScriptCondition texts("texts NAME \"TEXT\" ...",
                            "all visible controls with this name show these texts, in this order", CompareTexts);

void ResizeScreen(int width, int height) {
    Renderer::SetOffscreenSize(width, height);
    Screens::GetVisibleBoxes();        // updates the layout
    Script::SimulateGame(Time::Step);  // lets components such as lists react to the new layout
}

// Calls `callback` for each language on typical screens of phones, tablets and computers. `variant` is the language
// with the screen size, for example "en-1080x1920".
void ForEachLanguageAndScreen(const std::function<void(const std::string& variant)>& callback) {
    constexpr std::pair<int, int> screenSizes[] = {{1080, 1920}, {1080, 2400}, {1440, 1920}, {1366, 768}};
    std::string previousLanguage = Language::GetCurrent();
    Vec previousSize = Renderer::GetFramebufferSize();
    for (const std::string& language : Translations::GetLanguageCodes())
        for (auto [width, height] : screenSizes) {
            Language::SetCurrent(language);
            ResizeScreen(width, height);
            callback(language + "-" + std::to_string(width) + "x" + std::to_string(height));
        }
    Language::SetCurrent(previousLanguage);
    ResizeScreen(int(previousSize.X), int(previousSize.Y));
}

// Whether the box is as wide as the screen, like a page or the background of a dialog.
bool IsLayer(Box& box) { return box.GetLayoutSize().X >= Screen::Size().X; }
// Returns the nearest parent that is a layer, or nullptr.
const Object* FindLayer(const Object& object) {
    const Object* parent = object.Parent();
    if (!parent) return nullptr;
    Box* box = parent->GetComponent<Box>();
    return box && IsLayer(*box) ? parent : FindLayer(*parent);
}

// Returns another button that covers a part of this one, or nullptr. Checks nine points in `visibleArea`.
Button* FindCoveringButton(const Object& button, const Rect& visibleArea) {
    constexpr float fractions[] = {.1f, .5f, .9f};
    bool isReachable = false;
    Button* covering = nullptr;
    for (float x : fractions)
        for (float y : fractions) {
            Box* box =
                Screens::FindTopmostBoxAt({visibleArea.X + visibleArea.W * x, visibleArea.Y + visibleArea.H * y});
            Button* hit = box ? box->Owner().FindComponentInParents<Button>() : nullptr;
            if (!hit || IsLayer(*hit->GetComponent<Box>())) continue;
            bool isSame = IsInSubtree(&hit->Owner(), button) || IsInSubtree(&button, hit->Owner());
            if (isSame) isReachable = true;
            else covering = hit;
        }
    if (!covering) return nullptr;
    // A button on a higher layer, such as a dialog, can cover the whole button.
    return isReachable || FindLayer(button) == FindLayer(covering->Owner()) ? covering : nullptr;
}

// Returns a description of the box's layout error, or an empty text if there is none.
std::string FindLayoutError(const VisibleBox& box) {
    constexpr float tolerance = 1;
    Object& object = box.SourceBox->Owner();
    Text* text = object.GetComponent<Text>();
    if (text && !text->GetShownText().empty() && text->IsTruncated())
        return "is truncated: " + Quote({GetReadableText(*text)});
    Rect bounds = box.GetScreenBounds(), visibleArea = bounds.Intersection(box.ClipArea);
    if ((!text && !object.GetComponent<Button>()) || visibleArea.IsEmpty() || IsLayer(*box.SourceBox)) return "";
    Rect screen = Rect{0, 0, Screen::Size().X, Screen::Size().Y}.Inset(-tolerance);
    bool isClipped = visibleArea != bounds;  // scrolled partly out of view
    if (!isClipped && screen.Intersection(bounds) != bounds) return "is partly outside of the screen";
    Button* covering = object.GetComponent<Button>() ? FindCoveringButton(object, visibleArea) : nullptr;
    return covering ? "is covered by " + Script::GetObjectPath(covering->Owner()) : "";
}

ScriptResult CheckLayout(ScriptWords& words) {
    std::string errors;
    auto addErrors = [&](const std::string& prefix) {
        for (auto& box : Screens::GetVisibleBoxes())
            if (std::string error = FindLayoutError(box); !error.empty())
                errors += "\n  " + prefix + Script::GetObjectPath(box.SourceBox->Owner()) + " " + error;
    };
    if (words.TrySkipWord("everywhere"))
        ForEachLanguageAndScreen([&](const std::string& variant) { addErrors(variant + " "); });
    else addErrors("");
    return {errors.empty(), errors.empty() ? "no layout errors" : errors};
}
const ScriptCondition tidy("tidy [everywhere]",
                           "no text is cut off, no button covered, nothing outside of the screen; everywhere: in all "
                           "languages and screen shapes",
                           CheckLayout);

void SaveScreenshots(ScriptWords& words) {
    std::filesystem::path name = std::filesystem::path(words.ReadText()).lexically_normal();
    if (name.is_absolute() || *name.begin() == "..") throw ScriptError{"screenshots must be inside build/shots"};
    std::filesystem::path path = "build/shots" / name;
    std::filesystem::create_directories(path.parent_path());
    auto save = [](const std::filesystem::path& file) {
        if (!Script::SkipsScreenshots && !App::DrawFrame(file)) throw ScriptError{"cannot write " + file.string()};
    };
    if (!words.TrySkipWord("everywhere")) return save(path);
    ForEachLanguageAndScreen([&](const std::string& variant) {
        save(path.parent_path() / (path.stem().string() + "-" + variant + path.extension().string()));
    });
}
const ScriptCommand shot("shot FILE.png [everywhere]",
                         "saves a screenshot in build/shots; everywhere: one for each language and screen shape",
                         SaveScreenshots);

void PrintVisibleBoxes(ScriptWords&) {
    for (auto& box : Screens::GetVisibleBoxes()) {
        Object& object = box.SourceBox->Owner();
        Rect area = box.GetScreenBounds();
        Text* text = object.GetComponent<Text>();
        std::printf("%s  %.0f,%.0f %.0fx%.0f%s%s\n", Script::GetObjectPath(object).c_str(), area.X, area.Y, area.W,
                    area.H, object.GetComponent<Button>() ? " button " : " ",
                    text ? Quote({GetReadableText(*text)}).c_str() : "");
    }
}
const ScriptCommand dump("dump ui", "prints all visible controls, from back to front", PrintVisibleBoxes);

void SetScreenSize(ScriptWords& words) {
    constexpr int minSize = 100;
    std::string size = words.ReadText();
    int width = 0, height = 0;
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < minSize || height < minSize)
        throw ScriptError{"expected a size such as 1080x2400, found " + size};
    Renderer::SetOffscreenSize(width, height);
}
const ScriptCommand screen("screen WIDTHxHEIGHT", "sets the screen size in pixels", SetScreenSize,
                           ScriptCommand::RepeatedAfterRestart);

void SetLanguage(ScriptWords& words) {
    std::string code = words.ReadText();
    if (!Language::SetCurrent(code)) throw ScriptError{"there are no texts for the language " + code};
}
const ScriptCommand language("language en|vi", "sets the language", SetLanguage, ScriptCommand::RepeatedAfterRestart);
}  // namespace
