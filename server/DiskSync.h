#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <vector>

// Flushes a file to the disk. All callers that wait at the same time share one flush, so each of them waits no longer
// than a single caller would.
class DiskSync {
public:
    using Callback = std::function<void(bool isStored)>;

    explicit DiskSync(std::string file) : file(std::move(file)) {}

    // Flushes the file, then calls `callback`. If another thread is already flushing the file, returns immediately.
    // That thread then flushes the file again and calls `callback`.
    void FlushThenCall(Callback callback);

private:
    void FlushForWaitingCallers(std::unique_lock<std::mutex>& lock);
    bool FlushFile() const;

    const std::string file;
    std::mutex mutex;
    std::vector<Callback> waitingCallbacks;
    bool isFlushing = false;
};
