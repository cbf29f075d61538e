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

    // Calls `callback` when all data written so far is on the disk. The callback may run on another thread.
    void CallWhenSynced(Callback callback);

private:
    bool FlushFile() const;

    const std::string file;
    std::mutex mutex;
    std::vector<Callback> waitingCallbacks;
    bool isSyncing = false;
};
