#include "app/ServerProcess.h"

#include <malloc.h>
#include <sys/resource.h>

#include <csignal>
#include <cstdio>

#include "server/Server.h"

namespace {
// Raises the limit of open files to the allowed maximum, because each connection needs a file descriptor.
void AllowManyFiles() {
    rlimit fileLimit{};
    getrlimit(RLIMIT_NOFILE, &fileLimit);
    fileLimit.rlim_cur = fileLimit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &fileLimit);
}

// Returns large memory blocks to the system as soon as they are freed. By default, each thread would keep the memory of
// its largest request.
void ReleaseLargeBlocksImmediately() {
    constexpr int largeBlockSize = 128 << 10;  // bytes
    mallopt(M_MMAP_THRESHOLD, largeBlockSize);
}

// Blocks the signals that end the program, so that the main thread can wait for them. Must be called before the server
// starts its threads, because they inherit the signal mask.
sigset_t BlockExitSignals() {
    sigset_t exitSignals;
    sigemptyset(&exitSignals);
    sigaddset(&exitSignals, SIGINT);
    sigaddset(&exitSignals, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &exitSignals, nullptr);
    return exitSignals;
}

// Waits up to one second for a signal. Returns false if no signal has arrived.
bool WaitForSignal(const sigset_t& signals) {
    constexpr timespec timeout{.tv_sec = 1};
    return sigtimedwait(&signals, nullptr, &timeout) >= 0;
}
}  // namespace

void RunServerUntilStopped(const ServerSettings& settings) {
    AllowManyFiles();
    ReleaseLargeBlocksImmediately();
    const sigset_t exitSignals = BlockExitSignals();

    Server server(settings);
    std::printf("The server listens at %s\n", server.GetAddress().c_str());
    std::fflush(stdout);
    while (!WaitForSignal(exitSignals)) server.RunMaintenance();
}
