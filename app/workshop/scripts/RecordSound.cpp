// Adds the script command `record`, which writes the game's sound to a WAV file.
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <cstdio>
#include <cstdlib>

#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/script/Script.h"
#include "engine/sound/Sound.h"
#include "engine/sound/Tone.h"

namespace {
constexpr uint32_t BytesPerFrame = 4;  // two channels with 16 bits per sample
constexpr uint32_t BytesPerStep = Samples::Rate / Time::StepsPerSecond * BytesPerFrame;

// A sound device that writes into a pipe. The pipe is small, so that the audio thread has to wait until the script
// reads the sound of each step.
class PipedSound {
public:
    PipedSound() {
        if (pipe(ends) != 0) throw ScriptError{"there is no free pipe"};
        constexpr int minPipeSize = 4096;  // in bytes
        fcntl(ends[1], F_SETPIPE_SZ, minPipeSize);
        setenv("SDL_AUDIODRIVER", "disk", true);
        setenv("SDL_DISKAUDIOFILE", ("/dev/fd/" + std::to_string(ends[1])).c_str(), true);
        setenv("SDL_DISKAUDIODELAY", "0", true);
        Sound::OpenDevice();
    }
    // Closes the reading end first, so that the audio thread stops waiting.
    ~PipedSound() {
        std::signal(SIGPIPE, SIG_IGN);
        close(ends[0]);
        Sound::CloseDevice();
        close(ends[1]);
    }
    PipedSound(const PipedSound&) = delete;

    std::array<char, BytesPerStep> ReadStep() {
        std::array<char, BytesPerStep> samples;
        size_t bytesRead = 0;
        while (bytesRead < samples.size()) {
            ssize_t count = read(ends[0], samples.data() + bytesRead, samples.size() - bytesRead);
            if (count <= 0) throw ScriptError{"the audio thread has ended"};
            bytesRead += size_t(count);
        }
        return samples;
    }

private:
    int ends[2];  // file descriptors of the reading and the writing end
};

void WriteWavHeader(FILE* file, uint32_t dataSize) {
    constexpr uint32_t formatSize = 16, pcm = 1, channels = 2, bitsPerSample = 16;
    const uint32_t header[] = {0x46464952,  // "RIFF"
                               dataSize + 36,
                               0x45564157,  // "WAVE"
                               0x20746D66,  // "fmt "
                               formatSize,
                               pcm | channels << 16,
                               Samples::Rate,
                               Samples::Rate * BytesPerFrame,
                               BytesPerFrame | bitsPerSample << 16,
                               0x61746164,  // "data"
                               dataSize};
    std::fwrite(header, sizeof header, 1, file);
}

void Record(ScriptWords& words) {
    std::string path = words.ReadText();
    auto steps = uint32_t(words.ReadNumber() * Time::StepsPerSecond);
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw ScriptError{"cannot write " + path};
    WriteWavHeader(file.get(), steps * BytesPerStep);
    PipedSound sound;
    for (uint32_t i = 0; i < steps; i++) {
        Script::SimulateGame(Time::Step);
        // Waits until the music is rendered. Otherwise, it would start after minutes of simulated time.
        Tasks::WaitForWorkerThreads();
        auto samples = sound.ReadStep();
        std::fwrite(samples.data(), samples.size(), 1, file.get());
    }
}
const ScriptCommand record("record FILE.wav SECONDS", "records the game's sound for some seconds", Record);
}  // namespace
