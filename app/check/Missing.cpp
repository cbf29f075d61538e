/*
 * Looks up needed assets by kind and returns one fault for each missing pair of kind and name.
 * FindMissing asks Lacks about each need and takes an empty text as success. PrintUntranslated is
 * independent of this: it only prints, and returns no faults.
 */
#include "app/check/Missing.h"

#include <cstdio>

#include "engine/device/Translations.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
// Whether that template's puppet knows what it looks like.
bool HasFigure(const std::string& name) {
    const Template* made = Template::Find(name);
    if (!made) return true;  // which is said by itself
    // The template is instantiated because the puppet can only be examined on an object. The
    // parent is deactivated first, so that the copy starts inactive.
    Object& asleep = World::Scene().AddChild("check");
    asleep.SetActive(false);
    auto* puppet = made->Make(asleep).GetBelow<Puppet>();
    return puppet && puppet->puppet;
}

// What is wrong with it; an empty text if it is there.
std::string Lacks(const Need& need) {
    if (need.Kind == "term") {
        std::string languages = Translations::Lacking(need.Name);
        return languages.empty() ? "" : "the term \"" + need.Name + "\" has no text in " + languages;
    }
    // Stays false for a kind that no line below handles, so such a need is reported as missing.
    bool isThere = false;
    if (need.Kind == "scene") isThere = Template::Find("Scene/" + need.Name);
    if (need.Kind == "template") isThere = Template::Find(need.Name);
    if (need.Kind == "picture") isThere = bool(Picture::Find(need.Name));
    if (need.Kind == "figure") isThere = HasFigure(need.Name);
    if (need.Kind == "sound") isThere = Sound::Has(need.Name);
    if (!isThere && need.Kind == "figure") return need.Name + " has no puppet=";
    return isThere ? "" : "there is no " + need.Kind + " " + need.Name;
}
}  // namespace

Faults FindMissing(const std::vector<Need>& needs) {
    using KindAndName = std::pair<std::string, std::string>;
    // try_emplace keeps the first fault of a pair, so later needs for the same asset do not change
    // its file and line. The faults come out sorted by kind and then name, not in the order of the
    // needs.
    std::map<KindAndName, Fault> missing;
    for (auto& need : needs)
        if (std::string lack = Lacks(need); !lack.empty())
            missing.try_emplace({need.Kind, need.Name}, Fault{need.File, need.Line, lack});

    Faults faults;
    for (auto& [what, fault] : missing) faults.push_back(fault);
    return faults;
}

void PrintUntranslated() {
    for (const std::string& code : Translations::Languages()) {
        if (Translations::IsWhole(code)) continue;
        std::set<std::string> terms = Translations::Untranslated(code);
        std::printf("%zu terms have no text in %s yet, which shows them in English:\n", terms.size(), code.c_str());
        for (const std::string& term : terms) std::printf("  %s\n", term.c_str());
    }
}
