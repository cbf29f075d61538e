#include "app/workshop/scripts/PipedSound.h"

#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "engine/script/Script.h"
#include "engine/sound/Sound.h"

PipedSound::PipedSound() {
    if (pipe(ends) != 0) throw ScriptError{"there is no free pipe"};
    constexpr int minPipeSize = 4096;  // in bytes; lets the audio thread wait until the sound of each step is read
    fcntl(ends[1], F_SETPIPE_SZ, minPipeSize);
    setenv("SDL_AUDIODRIVER", "disk", true);
    setenv("SDL_DISKAUDIOFILE", ("/dev/fd/" + std::to_string(ends[1])).c_str(), true);
    setenv("SDL_DISKAUDIODELAY", "0", true);
    Sound::OpenDevice();
}

// Closes the reading end first, so that the audio thread stops waiting. Its next write then fails. By default, the
// system would end the program in this case, so the signal for it is ignored from now on.
PipedSound::~PipedSound() {
    std::signal(SIGPIPE, SIG_IGN);
    close(ends[0]);
    Sound::CloseDevice();
    close(ends[1]);
}

PipedSound::StepSamples PipedSound::ReadStep() {
    StepSamples samples;
    size_t bytesRead = 0;
    while (bytesRead < samples.size()) {
        const ssize_t count = read(ends[0], samples.data() + bytesRead, samples.size() - bytesRead);
        if (count <= 0) throw ScriptError{"the audio thread has ended"};
        bytesRead += size_t(count);
    }
    return samples;
}
