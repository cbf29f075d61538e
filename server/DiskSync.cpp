#include "server/DiskSync.h"

#include <fcntl.h>
#include <unistd.h>

void DiskSync::FlushThenCall(Callback callback) {
    std::unique_lock lock(mutex);
    waitingCallbacks.push_back(std::move(callback));
    const bool willOtherThreadCall = isFlushing;
    if (willOtherThreadCall) return;
    isFlushing = true;
    while (!waitingCallbacks.empty()) FlushForWaitingCallers(lock);
    isFlushing = false;
}

// Releases the lock during the flush, so that other threads can add their callbacks for the next one.
void DiskSync::FlushForWaitingCallers(std::unique_lock<std::mutex>& lock) {
    std::vector<Callback> callbacks;
    std::swap(callbacks, waitingCallbacks);
    lock.unlock();
    const bool isStored = FlushFile();
    for (const Callback& callback : callbacks) callback(isStored);
    lock.lock();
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
