// Test script commands and conditions for everything that the player sees.
#include <filesystem>

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"
#include "engine/pictures/Renderer.h"
#include "engine/pictures/TaggedText.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Text.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"

namespace {
// Returns the text as the player reads it, without color tags.
std::string GetReadableText(Text& text) { return text.Plain ? text.GetShownText() : RemoveTags(text.GetShownText()); }

std::string Quote(const std::vector<std::string>& texts) {
    if (texts.empty()) return "none";
    std::string result;
    for (const std::string& text : texts) result += (result.empty() ? "\"" : " \"") + text + "\"";
    return result;
}

// Throws an error if no object in the game has this name, to find spelling mistakes in scripts.
void RequireKnownName(const std::string& name) {
    const std::string firstPart = name.substr(0, name.find_first_of("/#"));
    const bool isKnown =
        !Script::FindObjects(name).empty() || Template::Find(firstPart) || ComponentType::Find(firstPart);
    if (!isKnown) throw ScriptError{"nothing has the name " + name};
}

bool HasVisibleContent(const VisibleBox& box) {
    return !box.ClipArea.IsEmpty() && std::ranges::any_of(box.SourceBox->GetVisuals(), &Visual::IsActive);
}

// Whether any of the objects, or a child of them, is visible.
bool IsAnyVisible(const std::vector<Object*>& objects, const std::vector<VisibleBox>& visibleBoxes) {
    return std::ranges::any_of(visibleBoxes, [&](const VisibleBox& box) {
        const auto containsBox = [&](Object* object) { return IsInSubtree(&box.SourceBox->Owner(), *object); };
        return HasVisibleContent(box) && std::ranges::any_of(objects, containsBox);
    });
}

// Whether the object is a panel. A panel is a direct child of a screen, or an object with its own template one level
// below.
bool IsPanel(const Object& object) {
    const Object* parent = object.Parent();
    return parent->GetComponent<Screen>() ||
           (object.SourceTemplate && parent->Parent() && parent->Parent()->GetComponent<Screen>());
}

std::string JoinPanelNames(const std::vector<VisibleBox>& visibleBoxes) {
    std::string names;
    for (const VisibleBox& box : visibleBoxes) {
        Object& object = box.SourceBox->Owner();
        const bool isVisiblePanel = IsPanel(object) && IsAnyVisible({&object}, visibleBoxes);
        if (isVisiblePanel) names += " " + object.Name;
    }
    return names;
}

ScriptResult EvaluateIsVisible(ScriptWords& words) {
    const std::string name = words.ReadNextText();
    RequireKnownName(name);
    // Get the boxes only once, because `until` evaluates this condition often.
    const std::vector<VisibleBox> visibleBoxes = Screens::GetVisibleUiBoxes();
    const bool isVisible = IsAnyVisible(Script::FindObjects(name), visibleBoxes);
    return {isVisible, isVisible ? name : "only" + JoinPanelNames(visibleBoxes)};
}
const ScriptCondition panel("panel NAME", "the panel or control is at least partly visible", EvaluateIsVisible);

const ScriptCondition hidden("hidden NAME", "the object exists, but is not visible", [](ScriptWords& words) {
    std::string name = words.ReadNextText();
    std::vector<Object*> objects = Script::FindObjects(name);
    if (objects.empty()) throw ScriptError{"nothing has the name " + name};
    bool isVisible = IsAnyVisible(objects, Screens::GetVisibleUiBoxes());
    return ScriptResult{!isVisible, isVisible ? "a visible " + name : "no visible part of it"};
});

const ScriptCondition disabled("disabled NAME", "the button is visible, but cannot be pressed", [](ScriptWords& words) {
    std::string name = words.ReadNextText();
    auto* button = Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Button>();
    if (!button) throw ScriptError{name + " is not a button"};
    bool isEnabled = button->Interactable && button->IsEnabled();
    return ScriptResult{!isEnabled, isEnabled ? "an enabled button" : "a disabled button"};
});

const ScriptCondition text("text NAME \"TEXT\"", "the control shows this text, or the translation \"@KEY;ARGUMENT\"",
                           [](ScriptWords& words) {
                               std::string name = words.ReadNextText();
                               auto comparison = words.ReadComparison();
                               Text* text =
                                   Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Text>();
                               if (!text) throw ScriptError{name + " has no text"};
                               ScriptResult result = comparison.Check(GetReadableText(*text));
                               return ScriptResult{result.IsTrue, Quote({result.Actual})};
                           });

ScriptResult CompareTexts(ScriptWords& words) {
    std::vector<std::string> expected, found;
    std::string name = words.ReadNextText();
    while (words.IsNextWordQuoted()) expected.push_back(words.ReadNextTranslatedText());
    for (auto& box : Script::FindVisibleBoxes(name))
        if (Text* text = box.SourceBox->Owner().FindComponentInChildren<Text>())
            found.push_back(GetReadableText(*text));
    return {expected == found, Quote(found)};
}
const ScriptCondition texts("texts NAME \"TEXT\" ...",
                            "all visible controls with this name show these texts, in this order", CompareTexts);

void ResizeScreen(int width, int height) {
    Renderer::SetOffscreenSize(width, height);
    Screens::GetVisibleUiBoxes();      // updates the layout
    Script::SimulateGame(Time::Step);  // lets components such as lists react to the new layout
}

// Calls `callback` for each language on typical screens of phones, tablets and computers. `variant` is the language
// with the screen size, for example "en-1080x1920".
void ForEachLanguageAndScreen(const std::function<void(const std::string& variant)>& callback) {
    constexpr std::pair<int, int> screenSizes[] = {{1080, 1920}, {1080, 2400}, {1440, 1920}, {1366, 768}};
    const std::string previousLanguage = Language::GetCurrent();
    const Vec previousSize = Renderer::GetFramebufferSize();
    for (const std::string& language : Translations::GetLanguageCodes()) {
        for (auto [width, height] : screenSizes) {
            Language::SetCurrent(language);
            ResizeScreen(width, height);
            callback(Format("{0}-{1}x{2}", language, width, height));
        }
    }
    Language::SetCurrent(previousLanguage);
    ResizeScreen(int(previousSize.X), int(previousSize.Y));
}

// Whether the box is as wide as the screen, like a page or the background of a dialog.
bool IsAsWideAsScreen(Box& box) { return box.GetLayoutSize().X >= Screen::Size().X; }

// Returns the page or dialog that contains the object: the nearest parent that is as wide as the screen. Returns
// nullptr if there is none.
const Object* FindPageOrDialog(const Object& object) {
    const Object* parent = object.Parent();
    if (!parent) return nullptr;
    Box* box = parent->GetComponent<Box>();
    return box && IsAsWideAsScreen(*box) ? parent : FindPageOrDialog(*parent);
}

// Returns the button that a touch at this position would press, or nullptr.
Button* FindButtonAt(Point position) {
    Box* box = Screens::FindTopmostBoxAt(position);
    return box ? box->Owner().FindComponentInParents<Button>() : nullptr;
}

// Returns nine points that are spread over the area.
std::vector<Point> GetSamplePoints(const Rect& area) {
    constexpr float fractions[] = {.1f, .5f, .9f};
    std::vector<Point> points;
    for (float x : fractions)
        for (float y : fractions) points.push_back({area.X + area.W * x, area.Y + area.H * y});
    return points;
}

// Returns another button that covers a part of this button by mistake, or nullptr. Also returns nullptr if a dialog
// hides the whole button.
Button* FindOverlappingButton(const Object& button, const Rect& visibleArea) {
    bool isPartlyReachable = false;
    Button* coveringButton = nullptr;
    for (Point point : GetSamplePoints(visibleArea)) {
        Button* touchedButton = FindButtonAt(point);
        const bool isBackground = !touchedButton || IsAsWideAsScreen(*touchedButton->GetComponent<Box>());
        if (isBackground) continue;
        if (AreNested(touchedButton->Owner(), button)) isPartlyReachable = true;
        else coveringButton = touchedButton;
    }
    if (!coveringButton) return nullptr;
    const bool isInSameDialog = FindPageOrDialog(button) == FindPageOrDialog(coveringButton->Owner());
    const bool isHiddenByOtherDialog = !isPartlyReachable && !isInSameDialog;
    return isHiddenByOtherDialog ? nullptr : coveringButton;
}

bool IsOnScreen(const Rect& bounds) {
    constexpr float tolerance = 1;  // pixels
    const Rect screen = Rect{0, 0, Screen::Size().X, Screen::Size().Y}.Expanded(tolerance);
    return screen.Intersection(bounds) == bounds;
}

// The following functions return an error such as "is partly outside of the screen", or an empty string if there is
// none.
std::string FindTextError(Text& text) {
    const bool isTruncated = !text.GetShownText().empty() && text.IsTruncated();
    return isTruncated ? "is truncated: " + Quote({GetReadableText(text)}) : "";
}

std::string FindOverlapError(const Object& object, const Rect& visibleArea) {
    const bool isButton = object.GetComponent<Button>() != nullptr;
    Button* coveringButton = isButton ? FindOverlappingButton(object, visibleArea) : nullptr;
    return coveringButton ? "is covered by " + Script::GetObjectPath(coveringButton->Owner()) : "";
}

// Ignores the parts of a box that are clipped, for example because a list has scrolled them out of view.
std::string FindPositionError(const VisibleBox& box) {
    const Rect bounds = box.GetScreenBounds();
    const Rect visibleArea = bounds.Intersection(box.ClipArea);
    if (visibleArea.IsEmpty()) return "";
    const bool isClipped = visibleArea != bounds;
    if (!isClipped && !IsOnScreen(bounds)) return "is partly outside of the screen";
    return FindOverlapError(box.SourceBox->Owner(), visibleArea);
}

std::string FindLayoutError(const VisibleBox& box) {
    const Object& object = box.SourceBox->Owner();
    Text* text = object.GetComponent<Text>();
    const std::string textError = text ? FindTextError(*text) : "";
    if (!textError.empty()) return textError;

    const bool isTextOrButton = text || object.GetComponent<Button>();
    const bool canHavePositionError = isTextOrButton && !IsAsWideAsScreen(*box.SourceBox);
    return canHavePositionError ? FindPositionError(box) : "";
}

// Returns one line for each layout error on the screen.
std::string ListLayoutErrors(const std::string& linePrefix) {
    std::string lines;
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
        const std::string error = FindLayoutError(box);
        if (!error.empty()) lines += "\n  " + linePrefix + Script::GetObjectPath(box.SourceBox->Owner()) + " " + error;
    }
    return lines;
}

ScriptResult CheckLayout(ScriptWords& words) {
    std::string errors;
    const bool checksAllScreens = words.TrySkipWord("everywhere");
    if (checksAllScreens) {
        ForEachLanguageAndScreen([&](const std::string& variant) { errors += ListLayoutErrors(variant + " "); });
    } else {
        errors = ListLayoutErrors("");
    }
    return {errors.empty(), errors.empty() ? "no layout errors" : errors};
}
const ScriptCondition tidy("tidy [everywhere]",
                           "no text is cut off, no button covered, nothing outside of the screen; everywhere: in all "
                           "languages and screen shapes",
                           CheckLayout);

std::filesystem::path GetScreenshotPath(const std::string& fileName) {
    const std::filesystem::path relativePath = std::filesystem::path(fileName).lexically_normal();
    const bool isOutsideOfFolder = relativePath.is_absolute() || *relativePath.begin() == "..";
    if (isOutsideOfFolder) throw ScriptError{"screenshots must be inside build/shots"};
    return "build/shots" / relativePath;
}

void SaveScreenshot(const std::filesystem::path& path) {
    if (Script::SkipsScreenshots) return;
    const bool isSaved = App::DrawFrame(path);
    if (!isSaved) throw ScriptError{"cannot write " + path.string()};
}

void SaveScreenshots(ScriptWords& words) {
    const std::filesystem::path path = GetScreenshotPath(words.ReadNextText());
    std::filesystem::create_directories(path.parent_path());
    const bool savesAllScreens = words.TrySkipWord("everywhere");
    if (!savesAllScreens) {
        SaveScreenshot(path);
        return;
    }
    ForEachLanguageAndScreen([&](const std::string& variant) {
        const std::string fileName = path.stem().string() + "-" + variant + path.extension().string();
        SaveScreenshot(path.parent_path() / fileName);
    });
}
const ScriptCommand shot("shot FILE.png [everywhere]",
                         "saves a screenshot in build/shots; everywhere: one for each language and screen shape",
                         SaveScreenshots);

void PrintVisibleBoxes(ScriptWords&) {
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
        Object& object = box.SourceBox->Owner();
        const Rect bounds = box.GetScreenBounds();
        std::printf("%s  %.0f,%.0f %.0fx%.0f ", Script::GetObjectPath(object).c_str(), bounds.X, bounds.Y, bounds.W,
                    bounds.H);
        if (object.GetComponent<Button>()) std::printf("button ");
        if (Text* text = object.GetComponent<Text>()) std::printf("%s", Quote({GetReadableText(*text)}).c_str());
        std::printf("\n");
    }
}
const ScriptCommand dump("dump ui", "prints all visible controls, from back to front", PrintVisibleBoxes);

void SetScreenSize(ScriptWords& words) {
    constexpr int minSize = 100;
    std::string size = words.ReadNextText();
    int width = 0, height = 0;
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < minSize || height < minSize)
        throw ScriptError{"expected a size such as 1080x2400, found " + size};
    Renderer::SetOffscreenSize(width, height);
}
const ScriptCommand screen("screen WIDTHxHEIGHT", "sets the screen size in pixels", SetScreenSize,
                           ScriptCommand::RepeatedAfterRestart);

void SetLanguage(ScriptWords& words) {
    std::string code = words.ReadNextText();
    if (!Language::SetCurrent(code)) throw ScriptError{"there are no texts for the language " + code};
}
const ScriptCommand language("language en|vi", "sets the language", SetLanguage, ScriptCommand::RepeatedAfterRestart);
}  // namespace
