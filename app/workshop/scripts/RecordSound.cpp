// Adds the script command `record`, which writes the game's sound to a WAV file.
#include <cstdio>

#include "app/workshop/scripts/PipedSound.h"
#include "engine/device/Task.h"
#include "engine/script/Script.h"

namespace {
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
    uint32_t BytesPerSecond = Samples::Rate * PipedSound::FrameSize;
    uint16_t BytesPerFrame = PipedSound::FrameSize;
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
        const PipedSound::StepSamples samples = sound.ReadStep();
        std::fwrite(samples.data(), samples.size(), 1, file);
    }
}

void Record(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const auto stepCount = uint32_t(words.ReadNextNumber() * Time::StepsPerSecond);
    const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw ScriptError{"cannot write " + path};
    WriteWavHeader(file.get(), stepCount * PipedSound::BytesPerStep);
    RecordSteps(file.get(), stepCount);
    const bool isWritten = std::fflush(file.get()) == 0 && !std::ferror(file.get());
    if (!isWritten) throw ScriptError{"cannot write the whole sound to " + path};
}
const ScriptCommand record("record FILE.wav SECONDS", "records the game's sound for some seconds", Record);
}  // namespace
