// Adds the script command `record`, which writes the game's sound to a WAV file. The sound device writes into a pipe,
// from which the command reads the sound of each simulated step.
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
constexpr uint32_t FrameSize = 4;  // in bytes; two channels with 16 bits per sample
constexpr uint32_t BytesPerStep = Samples::Rate / Time::StepsPerSecond * FrameSize;
static_assert(Samples::Rate % Time::StepsPerSecond == 0, "each step must have the same number of samples");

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
    // Closes the reading end first, so that the audio thread stops waiting. Its next write then fails. By default, the
    // system would end the program in this case, so the signal for it is ignored from now on.
    ~PipedSound() {
        std::signal(SIGPIPE, SIG_IGN);
        close(ends[0]);
        Sound::CloseDevice();
        close(ends[1]);
    }
    PipedSound(const PipedSound&) = delete;

    // Returns the sound of one simulation step.
    std::array<char, BytesPerStep> ReadStep() {
        std::array<char, BytesPerStep> samples;
        size_t bytesRead = 0;
        while (bytesRead < samples.size()) {
            const ssize_t count = read(ends[0], samples.data() + bytesRead, samples.size() - bytesRead);
            if (count <= 0) throw ScriptError{"the audio thread has ended"};
            bytesRead += size_t(count);
        }
        return samples;
    }

private:
    int ends[2];  // file descriptors of the reading and the writing end
};

// The header of a WAV file with 16-bit stereo sound. All numbers are little-endian.
struct WavHeader {
    char RiffTag[4] = {'R', 'I', 'F', 'F'};
    uint32_t RemainingSize;  // size of the file after this field, in bytes
    char WaveTag[4] = {'W', 'A', 'V', 'E'};
    char FormatTag[4] = {'f', 'm', 't', ' '};
    uint32_t FormatSize = 16;
    uint16_t Encoding = 1;  // uncompressed
    uint16_t ChannelCount = 2;
    uint32_t SampleRate = Samples::Rate;
    uint32_t BytesPerSecond = Samples::Rate * FrameSize;
    uint16_t BytesPerFrame = FrameSize;
    uint16_t BitsPerSample = 16;
    char DataTag[4] = {'d', 'a', 't', 'a'};
    uint32_t DataSize;  // in bytes
};
static_assert(sizeof(WavHeader) == 44);

void WriteWavHeader(FILE* file, uint32_t dataSize) {
    constexpr uint32_t remainingHeaderSize =
        sizeof(WavHeader) - sizeof(WavHeader::RiffTag) - sizeof(WavHeader::RemainingSize);
    const WavHeader header{.RemainingSize = remainingHeaderSize + dataSize, .DataSize = dataSize};
    std::fwrite(&header, sizeof(header), 1, file);
}

void RecordSteps(FILE* file, uint32_t stepCount) {
    PipedSound sound;
    for (uint32_t step = 0; step < stepCount; step++) {
        Script::SimulateGame(Time::Step);
        // Waits until the music is rendered. Otherwise, it would start after minutes of simulated time.
        Tasks::WaitForWorkerThreads();
        const std::array<char, BytesPerStep> samples = sound.ReadStep();
        std::fwrite(samples.data(), samples.size(), 1, file);
    }
}

void Record(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const auto stepCount = uint32_t(words.ReadNextNumber() * Time::StepsPerSecond);
    const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw ScriptError{"cannot write " + path};
    WriteWavHeader(file.get(), stepCount * BytesPerStep);
    RecordSteps(file.get(), stepCount);
    const bool isWritten = std::fflush(file.get()) == 0 && !std::ferror(file.get());
    if (!isWritten) throw ScriptError{"cannot write the whole sound to " + path};
}
const ScriptCommand record("record FILE.wav SECONDS", "records the game's sound for some seconds", Record);
}  // namespace
