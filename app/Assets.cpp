/*
 * Loads the templates folder by folder and then the sounds, collecting errors in one list instead
 * of stopping at the first.
 */
#include "app/Assets.h"

#include "engine/sound/Sound.h"
#include "engine/world/Template.h"

std::vector<FileError> LoadAssets() {
    std::vector<FileError> errors;
    for (const char* folder : TemplateFolders) Template::Load(folder, errors);
    Sound::LoadSoundDefinitions("assets/sounds", errors);
    return errors;
}
