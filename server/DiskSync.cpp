#include "server/DiskSync.h"

#include <fcntl.h>
#include <unistd.h>

void DiskSync::CallWhenSynced(Callback callback) {
    std::unique_lock lock(mutex);
    waiting.push_back(std::move(callback));
    if (isSyncing) return;
    isSyncing = true;
    while (!waiting.empty()) {
        std::vector<Callback> callbacks = std::exchange(waiting, {});
        lock.unlock();
        bool isStored = FlushFile();
        for (Callback& notify : callbacks) notify(isStored);
        lock.lock();
    }
    isSyncing = false;
}

bool DiskSync::FlushFile() const {
    int descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return errno == ENOENT;  // if the file does not exist, there is nothing to flush
    bool isStored = fdatasync(descriptor) == 0;
    close(descriptor);
    return isStored;
}
