#include "app/check/Missing.h"

#include "engine/device/Translations.h"
#include "engine/pictures/Picture.h"
#include "engine/sound/Sound.h"
#include "engine/world/Template.h"

namespace {
// What is wrong with it; an empty text if it is there.
std::string Lacks(const Need& need) {
    if (need.Kind == "term") {
        std::string language = Translations::Lacking(need.Name);
        return language.empty() ? "" : "the term \"" + need.Name + "\" has no text in " + language;
    }
    bool isThere = false;
    if (need.Kind == "scene") isThere = Template::Find("Scene/" + need.Name);
    if (need.Kind == "template") isThere = Template::Find(need.Name);
    if (need.Kind == "picture") isThere = bool(Picture::Find(need.Name));
    if (need.Kind == "sound") isThere = Sound::Has(need.Name);
    return isThere ? "" : "there is no " + need.Kind + " " + need.Name;
}
}  // namespace

Faults FindMissing(const std::vector<Need>& needs) {
    using KindAndName = std::pair<std::string, std::string>;
    std::map<KindAndName, Fault> missing;
    for (auto& need : needs)
        if (std::string lack = Lacks(need); !lack.empty())
            missing.try_emplace({need.Kind, need.Name}, Fault{need.File, need.Line, lack});

    Faults faults;
    for (auto& [what, fault] : missing) faults.push_back(fault);
    return faults;
}
