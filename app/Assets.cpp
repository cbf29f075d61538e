#include "app/Assets.h"

#include <cstdio>
#include <set>

#include "content/Check.h"
#include "engine/base/Log.h"
#include "engine/device/Language.h"
#include "engine/pictures/Effect.h"
#include "engine/pictures/Figure.h"
#include "engine/pictures/Picture.h"
#include "engine/sound/Sound.h"
#include "engine/view/Ground.h"
#include "engine/world/Template.h"

namespace {
std::vector<Fault> Load() {
    std::vector<Fault> faults;
    for (const char* folder : {"assets/templates", "assets/scenes", "assets/screens"}) Template::Load(folder, faults);
    Sound::Load("assets/sounds", faults);
    return faults;
}

// Whether there is something that the tables name.
bool Exists(const std::string& kind, const std::string& name) {
    if (kind == "picture") return bool(Picture::Find(name));
    return kind == "term" ? Language::Has(name) : Template::Find(name) != nullptr;
}
}  // namespace

void LoadAssets() {
    for (auto& fault : Load()) LogError(fault.ToText());
}

int CheckAssets(const std::vector<std::string>& tables) {
    std::set<std::string> lines;  // a piece that is used often is wrong often
    for (auto& faults :
         {Load(), Template::Check(), PictureFaults(), Figure::Faults(), Effect::Faults(), GroundTheme::Faults()})
        for (auto& fault : faults) lines.insert(fault.ToText());
    for (auto& line : lines) std::fprintf(stderr, "%s\n", line.c_str());
    return CheckContent(tables, Exists) == 0 && lines.empty() ? 0 : 1;
}
