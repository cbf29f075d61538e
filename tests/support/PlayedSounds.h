#pragma once
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Task.h"
#include "engine/sound/Sound.h"
#include "engine/sound/Tone.h"

// Observes which effects the game plays. Needs no speakers.
class PlayedSounds {
public:
    // Replaces all effects with one for each name. The duration of an effect tells which one it is.
    explicit PlayedSounds(std::vector<std::string> effectNames) : names(std::move(effectNames)) {
        std::string recipes;
        for (size_t i = 0; i < names.size(); i++)
            recipes += names[i] + " sine 440 " + std::to_string(ShortestDuration + int(i)) + "\n";
        WriteFile(folder + "/effects.txt", recipes);
        std::vector<FileError> errors;
        Sound::LoadSoundDefinitions(folder, errors);
        for (auto& error : errors) ADD_FAILURE() << error.ToText();
        setenv("SDL_AUDIODRIVER", "dummy", true);
        Sound::OpenDevice();
    }
    ~PlayedSounds() {
        Tasks::WaitForWorkerThreads();
        Sound::CloseDevice();
        std::filesystem::remove_all(folder);
    }
    PlayedSounds(const PlayedSounds&) = delete;

    // Returns the names of the effects that have started since the last call.
    std::vector<std::string> Take() const {
        constexpr int allChannels = -1;
        std::vector<std::string> result;
        for (int channel = 0; channel < Mix_AllocateChannels(allChannels); channel++)
            if (Mix_Playing(channel)) result.push_back(GetName(*Mix_GetChunk(channel)));
        Mix_HaltChannel(allChannels);
        return result;
    }

private:
    static constexpr int ShortestDuration = 30;  // seconds; longer than a test, even on a busy machine
    static constexpr int BytesPerSecond = Samples::Rate * 4;

    const std::string& GetName(const Mix_Chunk& chunk) const {
        return names.at(chunk.alen / BytesPerSecond - ShortestDuration);
    }

    std::vector<std::string> names;
    std::string folder = testing::TempDir() + "played-sounds";
};
