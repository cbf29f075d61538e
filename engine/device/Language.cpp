#include "engine/device/Language.h"

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"

namespace {
using Texts = std::map<std::string, std::string, std::less<>>;

// Lines `term = text`; \n breaks a line, # begins a comment.
void Read(std::string_view file, Texts& texts) {
    while (!file.empty()) {
        std::string_view line = file.substr(0, file.find('\n'));
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        size_t equals = line.find(" = ");
        if (line.starts_with('#') || equals == line.npos) continue;
        std::string text(line.substr(equals + 3));
        for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
        texts.insert_or_assign(std::string(line.substr(0, equals)), std::move(text));
    }
}

Texts ReadAll(const std::string& code) {
    Texts texts;
    for (auto& path : ListFiles("assets/texts", code + ".txt")) Read(ReadFile(path).value_or(""), texts);
    return texts;
}

struct {
    std::string Code = "en";
    int Version = 0;
    Texts English = ReadAll("en"), Own;
} now;

const std::string* Find(std::string_view term) {
    for (const Texts* texts : {&now.Own, &now.English})
        if (auto found = texts->find(term); found != texts->end()) return &found->second;
    return nullptr;
}
}  // namespace

bool Language::Set(const std::string& code) {
    if (code == now.Code) return true;
    Texts texts = ReadAll(code);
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
const std::string& Language::Current() { return now.Code; }
int Language::Version() { return now.Version; }
bool Language::Has(std::string_view term) { return Find(term); }

std::string Tr(std::string_view term) {
    auto* text = Find(term);
    return text ? *text : std::string(term);
}
