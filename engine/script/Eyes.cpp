// What a player's eyes see.
#include <filesystem>

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"
#include "engine/pictures/Draw.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/IsWithin.h"
#include "engine/screen/Text.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"

namespace {
// A text as it is read, without the tags that colour it.
std::string ReadOf(Text& text) { return text.Plain ? text.Shown() : Script::WithoutTags(text.Shown()); }

std::string Quoted(const std::vector<std::string>& texts) {
    std::string all;
    for (auto& text : texts) all += (all.empty() ? "\"" : " \"") + text + "\"";
    return all.empty() ? "none" : all;
}

// A name that exists nowhere is a slip of the pen, not a thing that is hidden.
void MustExist(const std::string& name) {
    std::string first = name.substr(0, name.find_first_of("/#"));
    if (Script::Named(name).empty() && !Template::Find(first) && !ComponentType::Find(first))
        throw ScriptFault{"nothing is called " + name};
}

bool ShowsAnything(const std::vector<Object*>& named, const std::vector<SeenBox>& screen) {
    return std::ranges::any_of(screen, [&](const SeenBox& seen) {
        auto isThere = [&](Object* o) { return IsWithin(&seen.What->Owner(), *o); };
        return !seen.Cut.IsEmpty() && std::ranges::any_of(seen.What->Visuals(), &Visual::IsLive) &&
               std::ranges::any_of(named, isThere);
    });
}

bool ShowsAnything(const std::string& name) { return ShowsAnything(Script::Named(name), Screens::See()); }

// What hangs on the screen, and what was opened on one of its layers.
bool IsPanel(const Object& o) {
    const Object* above = o.Parent();
    return above->Get<Screen>() || (o.Source && above->Parent() && above->Parent()->Get<Screen>());
}

const ScriptQuestion panel("panel NAME", "something of it is on the screen", [](ScriptWords& words) {
    std::string name = words.Text();
    MustExist(name);
    std::vector<SeenBox> screen = Screens::See();  // once: `until` asks at every step
    if (ShowsAnything(Script::Named(name), screen)) return ScriptAnswer{true, name};
    std::string others;
    for (auto& seen : screen)
        if (Object& o = seen.What->Owner(); IsPanel(o) && ShowsAnything({&o}, screen)) others += " " + o.Name;
    return ScriptAnswer{false, "only" + others};
});

const ScriptQuestion hidden("hidden NAME", "it is there, but nothing of it is to be seen", [](ScriptWords& words) {
    std::string name = words.Text();
    if (Script::Named(name).empty()) throw ScriptFault{"nothing is called " + name};
    bool shown = ShowsAnything(name);
    return ScriptAnswer{!shown, shown ? name + " on the screen" : "nothing of it"};
});

const ScriptQuestion disabled("disabled NAME", "it is a button that cannot be pressed", [](ScriptWords& words) {
    std::string name = words.Text();
    auto* button = Script::SeenOne(name).What->Owner().GetBelow<Button>();
    if (!button) throw ScriptFault{name + " is no button"};
    bool works = button->Interactable && button->IsEnabled();
    return ScriptAnswer{!works, works ? "a button that works" : "a disabled button"};
});

const ScriptQuestion text("text NAME \"TEXT\"", "it says that, or the text of @KEY;ARGUMENT", [](ScriptWords& words) {
    std::string name = words.Text();
    auto compare = words.Comparison();
    Text* text = Script::SeenOne(name).What->Owner().GetBelow<Text>();
    if (!text) throw ScriptFault{name + " has no text"};
    ScriptAnswer answer = compare(ReadOf(*text));
    return ScriptAnswer{answer.Holds, Quoted({answer.Found})};
});

ScriptAnswer AskTexts(ScriptWords& words) {
    std::vector<std::string> wanted, found;
    std::string name = words.Text();
    while (words.IsQuoted()) wanted.push_back(words.ShownText());
    for (auto& seen : Script::Seen(name))
        if (Text* text = seen.What->Owner().GetBelow<Text>()) found.push_back(ReadOf(*text));
    return {wanted == found, Quoted(found)};
}
const ScriptQuestion texts("texts NAME \"TEXT\" ...", "all of that name say that, in their order", AskTexts);

// All is laid out for the new shape; then markers and scrolled things have a step to find their place in it.
void Reshape(int width, int height) {
    Draw::SetPixels(width, height);
    Screens::See();
    Script::Run(Time::Step);
}

// Calls back in each language, on each shape of screen that phones, tablets and desktop windows have.
void Everywhere(const std::function<void(const std::string& where)>& look) {
    std::string language = Language::Current();
    Vec size = Draw::Pixels();
    for (const std::string& code : Translations::Languages())
        for (auto [width, height] : {std::pair(1080, 1920), {1080, 2400}, {1440, 1920}, {1366, 768}}) {
            Language::Set(code);
            Reshape(width, height);
            look(code + "-" + std::to_string(width) + "x" + std::to_string(height));
        }
    Language::Set(language);
    Reshape(int(size.X), int(size.Y));
}

// What hangs below something as wide as the screen lies on one layer: the page, or a dialog with its dark.
bool IsLayer(Box& box) { return box.Extent().X >= Screen::Size().X; }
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
            Box* box = Screens::At({shown.X + shown.W * x, shown.Y + shown.H * y});
            Button* there = box ? box->Owner().GetAbove<Button>() : nullptr;
            if (!there || IsLayer(*there->Get<Box>())) continue;
            if (IsWithin(&there->Owner(), o) || IsWithin(&o, there->Owner())) isReached = true;
            else other = there;
        }
    return other && (isReached || LayerOf(o) == LayerOf(other->Owner())) ? other : nullptr;
}

// What a player would find careless on this box; an empty text if there is nothing.
std::string Careless(const SeenBox& seen) {
    Object& o = seen.What->Owner();
    Text* text = o.Get<Text>();
    if (text && !text->Shown().empty() && text->IsCut()) return "is cut: " + Quoted({ReadOf(*text)});
    Rect whole = seen.Bounds(), shown = whole.Common(seen.Cut);
    if ((!text && !o.Get<Button>()) || shown.IsEmpty() || IsLayer(*seen.What)) return "";
    Rect screen{-1, -1, Screen::Size().X + 2, Screen::Size().Y + 2};
    bool isScrolled = shown != whole;
    if (!isScrolled && screen.Common(whole) != whole) return "hangs off the screen";
    Button* over = o.Get<Button>() ? ButtonOver(o, shown) : nullptr;
    return over ? "is under " + Script::PathOf(over->Owner()) : "";
}

ScriptAnswer AskTidy(ScriptWords& words) {
    std::string found;
    auto look = [&](const std::string& where) {
        for (auto& seen : Screens::See())
            if (std::string fault = Careless(seen); !fault.empty())
                found += "\n  " + where + Script::PathOf(seen.What->Owner()) + " " + fault;
    };
    if (words.Take("everywhere")) Everywhere([&](const std::string& where) { look(where + " "); });
    else look("");
    return {found.empty(), found.empty() ? "tidy" : found};
}
const ScriptQuestion tidy("tidy [everywhere]",
                          "no text is cut, no button under another, nothing off the screen; everywhere: in each "
                          "language and on each shape of screen",
                          AskTidy);

void Shoot(ScriptWords& words) {
    std::filesystem::path name = std::filesystem::path(words.Text()).lexically_normal();
    if (name.is_absolute() || *name.begin() == "..") throw ScriptFault{"pictures lie in build/shots"};
    std::filesystem::path path = "build/shots" / name;
    std::filesystem::create_directories(path.parent_path());
    auto save = [](const std::filesystem::path& to) {
        if (!Script::IsBlind && !App::Draw(to)) throw ScriptFault{to.string() + " cannot be written"};
    };
    if (!words.Take("everywhere")) return save(path);
    Everywhere([&](const std::string& where) {
        save(path.parent_path() / (path.stem().string() + "-" + where + path.extension().string()));
    });
}
const ScriptCommand shot("shot FILE.png [everywhere]",
                         "saves a picture of the screen in build/shots, or one for each language and shape", Shoot);

void DumpUi(ScriptWords&) {
    for (auto& seen : Screens::See()) {
        Object& o = seen.What->Owner();
        Rect area = seen.Bounds();
        Text* text = o.Get<Text>();
        std::printf("%s  %.0f,%.0f %.0fx%.0f%s%s\n", Script::PathOf(o).c_str(), area.X, area.Y, area.W, area.H,
                    o.Get<Button>() ? " button " : " ", text ? Quoted({ReadOf(*text)}).c_str() : "");
    }
}
const ScriptCommand dump("dump ui", "prints all that is on the screen, the undermost first", DumpUi);

void SetScreen(ScriptWords& words) {
    std::string size = words.Text();
    int width = 0, height = 0;
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 100 || height < 100)
        throw ScriptFault{"expected a size like 1080x2400; there was " + size};
    Draw::SetPixels(width, height);
}
const ScriptCommand screen("screen WIDTHxHEIGHT", "the size of the device's screen", SetScreen, ScriptCommand::Lasting);

void SetLanguage(ScriptWords& words) {
    std::string code = words.Text();
    if (!Language::Set(code)) throw ScriptFault{"there are no texts for " + code};
}
const ScriptCommand language("language en|vi", "the language of all texts", SetLanguage, ScriptCommand::Lasting);
}  // namespace
