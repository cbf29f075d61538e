#include "server/DiskSync.h"

#include <fcntl.h>
#include <unistd.h>

void DiskSync::CallWhenSynced(Callback callback) {
    std::unique_lock lock(mutex);
    waiting.push_back(std::move(callback));
    if (isSyncing) return;
    isSyncing = true;
    while (!waiting.empty()) {
        std::vector<Callback> all = std::exchange(waiting, {});
        lock.unlock();
        bool isStored = Sync();
        for (Callback& one : all) one(isStored);
        lock.lock();
    }
    isSyncing = false;
}

bool DiskSync::Sync() const {
    int open = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (open < 0) return errno == ENOENT;  // then there is nothing to be written
    bool isStored = fdatasync(open) == 0;
    close(open);
    return isStored;
}
