#include "server/DiskSync.h"

#include <fcntl.h>
#include <unistd.h>

void DiskSync::CallWhenSynced(Callback callback) {
    std::unique_lock lock(mutex);
    waitingCallbacks.push_back(std::move(callback));
    // If another thread is flushing the file, it will also call this callback.
    if (isSyncing) return;
    isSyncing = true;
    while (!waitingCallbacks.empty()) {
        std::vector<Callback> callbacks;
        std::swap(callbacks, waitingCallbacks);
        lock.unlock();
        const bool isStored = FlushFile();
        for (const Callback& notifyCaller : callbacks) notifyCaller(isStored);
        lock.lock();
    }
    isSyncing = false;
}

bool DiskSync::FlushFile() const {
    const int descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isMissing = descriptor < 0 && errno == ENOENT;
    if (isMissing) return true;  // there is nothing to flush
    if (descriptor < 0) return false;
    const bool isStored = fdatasync(descriptor) == 0;
    close(descriptor);
    return isStored;
}
