// What a player's eyes see.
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
// A text as it is read, without the tags that colour it.
std::string ReadOf(Text& text) { return text.Plain ? text.GetShownText() : Script::WithoutTags(text.GetShownText()); }

std::string Quoted(const std::vector<std::string>& texts) {
    std::string all;
    for (auto& text : texts) all += (all.empty() ? "\"" : " \"") + text + "\"";
    return all.empty() ? "none" : all;
}

// A name that exists nowhere is a slip of the pen, not a thing that is hidden.
void MustExist(const std::string& name) {
    std::string first = name.substr(0, name.find_first_of("/#"));
    if (Script::FindObjects(name).empty() && !Template::Find(first) && !ComponentType::Find(first))
        throw ScriptError{"nothing is called " + name};
}

bool ShowsAnything(const std::vector<Object*>& named, const std::vector<VisibleBox>& screen) {
    return std::ranges::any_of(screen, [&](const VisibleBox& seen) {
        auto isThere = [&](Object* o) { return IsInSubtree(&seen.Source->Owner(), *o); };
        return !seen.ClipArea.IsEmpty() && std::ranges::any_of(seen.Source->GetVisuals(), &Visual::IsActive) &&
               std::ranges::any_of(named, isThere);
    });
}

bool ShowsAnything(const std::string& name) {
    return ShowsAnything(Script::FindObjects(name), Screens::GetVisibleBoxes());
}

// What hangs on the screen, and what was opened on one of its layers.
bool IsPanel(const Object& o) {
    const Object* above = o.Parent();
    return above->Get<Screen>() || (o.Source && above->Parent() && above->Parent()->Get<Screen>());
}

const ScriptCondition panel("panel NAME", "the panel or control is at least partly visible", [](ScriptWords& words) {
    std::string name = words.ReadText();
    MustExist(name);
    std::vector<VisibleBox> screen = Screens::GetVisibleBoxes();  // once: `until` asks at every step
    if (ShowsAnything(Script::FindObjects(name), screen)) return ScriptResult{true, name};
    std::string others;
    for (auto& seen : screen)
        if (Object& o = seen.Source->Owner(); IsPanel(o) && ShowsAnything({&o}, screen)) others += " " + o.Name;
    return ScriptResult{false, "only" + others};
});

const ScriptCondition hidden("hidden NAME", "the object exists, but is not visible", [](ScriptWords& words) {
    std::string name = words.ReadText();
    if (Script::FindObjects(name).empty()) throw ScriptError{"nothing is called " + name};
    bool shown = ShowsAnything(name);
    return ScriptResult{!shown, shown ? name + " on the screen" : "nothing of it"};
});

const ScriptCondition disabled("disabled NAME", "the button is visible, but cannot be pressed", [](ScriptWords& words) {
    std::string name = words.ReadText();
    auto* button = Script::GetOnlyVisibleBox(name).Source->Owner().FindInChildren<Button>();
    if (!button) throw ScriptError{name + " is no button"};
    bool works = button->Interactable && button->IsEnabled();
    return ScriptResult{!works, works ? "a button that works" : "a disabled button"};
});

const ScriptCondition text("text NAME \"TEXT\"", "the control shows this text, or the translation \"@KEY;ARGUMENT\"",
                           [](ScriptWords& words) {
                               std::string name = words.ReadText();
                               auto compare = words.ReadComparison();
                               Text* text = Script::GetOnlyVisibleBox(name).Source->Owner().FindInChildren<Text>();
                               if (!text) throw ScriptError{name + " has no text"};
                               ScriptResult answer = compare(ReadOf(*text));
                               return ScriptResult{answer.IsTrue, Quoted({answer.Actual})};
                           });

ScriptResult AskTexts(ScriptWords& words) {
    std::vector<std::string> wanted, found;
    std::string name = words.ReadText();
    while (words.IsQuoted()) wanted.push_back(words.ShownText());
    for (auto& seen : Script::FindVisibleBoxes(name))
        if (Text* text = seen.Source->Owner().FindInChildren<Text>()) found.push_back(ReadOf(*text));
    return {wanted == found, Quoted(found)};
}
const ScriptCondition texts("texts NAME \"TEXT\" ...",
                            "all visible controls with this name show these texts, in this order", AskTexts);

// All is laid out for the new shape; then markers and scrolled things have a step to find their place in it.
void Reshape(int width, int height) {
    Renderer::SetOffscreenSize(width, height);
    Screens::GetVisibleBoxes();
    Script::RunFor(Time::Step);
}

// Calls back in each language, on each shape of screen that phones, tablets and desktop windows have.
void Everywhere(const std::function<void(const std::string& where)>& look) {
    std::string language = Language::GetCurrent();
    Vec size = Renderer::GetPixelSize();
    for (const std::string& code : Translations::GetLanguageCodes())
        for (auto [width, height] : {std::pair(1080, 1920), {1080, 2400}, {1440, 1920}, {1366, 768}}) {
            Language::Set(code);
            Reshape(width, height);
            look(code + "-" + std::to_string(width) + "x" + std::to_string(height));
        }
    Language::Set(language);
    Reshape(int(size.X), int(size.Y));
}

// What hangs below something as wide as the screen lies on one layer: the page, or a dialog with its dark.
bool IsLayer(Box& box) { return box.GetLayoutSize().X >= Screen::Size().X; }
const Object* LayerOf(const Object& o) {
    const Object* above = o.Parent();
    Box* box = above ? above->Get<Box>() : nullptr;
    return !above || (box && IsLayer(*box)) ? above : LayerOf(*above);
}

// Another button on which a finger would land that aims at this one.
Button* ButtonOver(const Object& o, const Rect& shown) {
    bool isReached = false;
    Button* other = nullptr;
    for (float x : {.1f, .5f, .9f})
        for (float y : {.1f, .5f, .9f}) {
            Box* box = Screens::FindBoxAt({shown.X + shown.W * x, shown.Y + shown.H * y});
            Button* there = box ? box->Owner().FindInParents<Button>() : nullptr;
            if (!there || IsLayer(*there->Get<Box>())) continue;
            if (IsInSubtree(&there->Owner(), o) || IsInSubtree(&o, there->Owner())) isReached = true;
            else other = there;
        }
    return other && (isReached || LayerOf(o) == LayerOf(other->Owner())) ? other : nullptr;
}

// What a player would find careless on this box; an empty text if there is nothing.
std::string Careless(const VisibleBox& seen) {
    Object& o = seen.Source->Owner();
    Text* text = o.Get<Text>();
    if (text && !text->GetShownText().empty() && text->IsTruncated()) return "is cut: " + Quoted({ReadOf(*text)});
    Rect whole = seen.GetScreenBounds(), shown = whole.Intersection(seen.ClipArea);
    if ((!text && !o.Get<Button>()) || shown.IsEmpty() || IsLayer(*seen.Source)) return "";
    Rect screen{-1, -1, Screen::Size().X + 2, Screen::Size().Y + 2};
    bool isScrolled = shown != whole;
    if (!isScrolled && screen.Intersection(whole) != whole) return "hangs off the screen";
    Button* over = o.Get<Button>() ? ButtonOver(o, shown) : nullptr;
    return over ? "is under " + Script::GetPath(over->Owner()) : "";
}

ScriptResult AskTidy(ScriptWords& words) {
    std::string found;
    auto look = [&](const std::string& where) {
        for (auto& seen : Screens::GetVisibleBoxes())
            if (std::string fault = Careless(seen); !fault.empty())
                found += "\n  " + where + Script::GetPath(seen.Source->Owner()) + " " + fault;
    };
    if (words.SkipWord("everywhere")) Everywhere([&](const std::string& where) { look(where + " "); });
    else look("");
    return {found.empty(), found.empty() ? "tidy" : found};
}
const ScriptCondition tidy("tidy [everywhere]",
                           "no text is cut off, no button covered, nothing outside of the screen; everywhere: in all "
                           "languages and screen shapes",
                           AskTidy);

void Shoot(ScriptWords& words) {
    std::filesystem::path name = std::filesystem::path(words.ReadText()).lexically_normal();
    if (name.is_absolute() || *name.begin() == "..") throw ScriptError{"pictures lie in build/shots"};
    std::filesystem::path path = "build/shots" / name;
    std::filesystem::create_directories(path.parent_path());
    auto save = [](const std::filesystem::path& to) {
        if (!Script::SkipsScreenshots && !App::DrawFrame(to)) throw ScriptError{to.string() + " cannot be written"};
    };
    if (!words.SkipWord("everywhere")) return save(path);
    Everywhere([&](const std::string& where) {
        save(path.parent_path() / (path.stem().string() + "-" + where + path.extension().string()));
    });
}
const ScriptCommand shot("shot FILE.png [everywhere]",
                         "saves a screenshot in build/shots; everywhere: one for each language and screen shape",
                         Shoot);

void DumpUi(ScriptWords&) {
    for (auto& seen : Screens::GetVisibleBoxes()) {
        Object& o = seen.Source->Owner();
        Rect area = seen.GetScreenBounds();
        Text* text = o.Get<Text>();
        std::printf("%s  %.0f,%.0f %.0fx%.0f%s%s\n", Script::GetPath(o).c_str(), area.X, area.Y, area.W, area.H,
                    o.Get<Button>() ? " button " : " ", text ? Quoted({ReadOf(*text)}).c_str() : "");
    }
}
const ScriptCommand dump("dump ui", "prints all visible controls, from back to front", DumpUi);

void SetScreen(ScriptWords& words) {
    std::string size = words.ReadText();
    int width = 0, height = 0;
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 100 || height < 100)
        throw ScriptError{"expected a size like 1080x2400; there was " + size};
    Renderer::SetOffscreenSize(width, height);
}
const ScriptCommand screen("screen WIDTHxHEIGHT", "sets the screen size in pixels", SetScreen, ScriptCommand::Lasting);

void SetLanguage(ScriptWords& words) {
    std::string code = words.ReadText();
    if (!Language::Set(code)) throw ScriptError{"there are no texts for " + code};
}
const ScriptCommand language("language en|vi", "sets the language", SetLanguage, ScriptCommand::Lasting);
}  // namespace
