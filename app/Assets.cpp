#include "app/Assets.h"

#include "engine/sound/Sound.h"
#include "engine/world/Template.h"

std::vector<FileError> LoadAssets() {
    std::vector<FileError> faults;
    for (const char* folder : TemplateFolders) Template::Load(folder, faults);
    Sound::Load("assets/sounds", faults);
    return faults;
}
