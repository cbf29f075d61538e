#include "engine/device/Language.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/device/Translations.h"

namespace {
using Translations::Texts;

struct {
    std::string Code = "en";
    int Version = 0;
    Texts Own;
} now;

// Read when the first text is asked for: by then the program stands in the folder that holds them.
const Texts& English() {
    static const Texts texts = Translations::Read("en");
    return texts;
}

const std::string* Find(std::string_view term) {
    for (const Texts* texts : std::initializer_list<const Texts*>{&now.Own, &English()})
        if (auto found = texts->find(term); found != texts->end()) return &found->second;
    return nullptr;
}
}  // namespace

bool Language::Set(const std::string& code) {
    if (code == now.Code) return true;
    Texts texts = Translations::Read(code);
    if (texts.empty()) {
        LogError("There are no texts for the language " + code);
        return false;
    }
    now.Own = std::move(texts);
    now.Code = code;
    now.Version++;
    On::LanguageChanged.Post();
    return true;
}
void Language::Choose(const std::string& code) {
    if (!Set(code)) return;
    Preferences::Set("Language", code);
    Preferences::Flush();
}
void Language::Restore() {
    if (Preferences::Has("Language")) Set(Preferences::Text("Language"));
}
void Language::Suggest(const std::vector<std::string>& codes) {
    std::set<std::string> spoken = Translations::Languages();
    auto first = std::ranges::find_if(codes, [&](const std::string& code) { return spoken.contains(code); });
    if (first != codes.end()) Set(*first);
}
const std::string& Language::Current() { return now.Code; }
int Language::Version() { return now.Version; }
bool Language::Has(std::string_view term) { return Find(term); }

std::string Tr(std::string_view term) {
    if (Translations::Watcher) Translations::Watcher(term);
    auto* text = Find(term);
    return text ? *text : std::string(term);
}
