#include "app/Assets.h"

#include "engine/sound/Sound.h"
#include "engine/world/Template.h"

std::vector<Fault> LoadAssets() {
    std::vector<Fault> faults;
    for (const char* folder : TemplateFolders) Template::Load(folder, faults);
    Sound::Load("assets/sounds", faults);
    return faults;
}
