#include "app/check/MissingAssets.h"

#include <cstdio>

#include "battle/enemies/Enemy.h"
#include "engine/device/Translations.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UIView.h"

namespace {
// Returns why the template cannot serve as an enemy, panel or figure, or an empty text if it can.
std::string LacksOnceMade(const AssetReference& need) {
    const Template* from = Template::Find(need.Name);
    if (!from) return "";  // reported as a missing template
    Object& asleep = World::GetScene().AddChild("check");
    asleep.SetActive(false);
    Object& made = from->Instantiate(asleep);
    if (need.Kind == "enemy" && !made.Get<Enemy>())
        return need.Name + " needs a component that makes it an enemy, as EnemyNormal";
    if (need.Kind == "panel" && !made.Get<UIBackableView>())
        return need.Name + " needs a component that makes it a panel, as UIBackableView";
    auto* puppet = made.FindInChildren<Puppet>();
    if (need.Kind == "figure" && !(puppet && puppet->puppet)) return need.Name + " has no puppet=";
    return "";
}

// Returns the problem with the asset, or an empty text if it exists.
std::string Lacks(const AssetReference& need) {
    if (need.Kind == "term") {
        std::string languages = Translations::GetLanguagesWithout(need.Name);
        return languages.empty() ? "" : "the term \"" + need.Name + "\" has no text in " + languages;
    }
    if (need.Kind == "enemy" || need.Kind == "panel" || need.Kind == "figure") return LacksOnceMade(need);
    bool isThere = false;
    if (need.Kind == "scene") isThere = Template::Find("Scene/" + need.Name);
    if (need.Kind == "template") isThere = Template::Find(need.Name);
    if (need.Kind == "picture") isThere = bool(Picture::Find(need.Name));
    if (need.Kind == "sound") isThere = Sound::HasSound(need.Name);
    return isThere ? "" : "there is no " + need.Kind + " " + need.Name;
}
}  // namespace

FileErrors FindMissingAssets(const std::vector<AssetReference>& references) {
    using KindAndName = std::pair<std::string, std::string>;
    std::map<KindAndName, FileError> missing;
    for (auto& need : references)
        if (std::string lack = Lacks(need); !lack.empty())
            missing.try_emplace({need.Kind, need.Name}, FileError{need.File, need.Line, lack});

    FileErrors faults;
    for (auto& [what, fault] : missing) faults.push_back(fault);
    return faults;
}

void PrintUntranslated() {
    for (const std::string& code : Translations::GetLanguageCodes()) {
        if (Translations::IsComplete(code)) continue;
        std::set<std::string> terms = Translations::GetUntranslatedTerms(code);
        std::printf("%zu terms have no text in %s yet, which shows them in English:\n", terms.size(), code.c_str());
        for (const std::string& term : terms) std::printf("  %s\n", term.c_str());
    }
}
