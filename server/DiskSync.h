#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <vector>

// Brings what was written to a file onto the disk. Whoever waits for that at the same time waits for it once, so that
// hundreds wait no longer than one.
class DiskSync {
public:
    using Callback = std::function<void(bool isStored)>;

    explicit DiskSync(std::string file) : file(std::move(file)) {}

    // Tells when all that has been written so far is on the disk. Another thread may do that.
    void CallWhenSynced(Callback callback);

private:
    bool Sync() const;

    const std::string file;
    std::mutex mutex;
    std::vector<Callback> waiting;
    bool isSyncing = false;
};
