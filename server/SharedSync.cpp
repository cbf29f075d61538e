/*
 * Groups sync requests: the first caller syncs the file for all waiting callbacks, while callers
 * that arrive meanwhile just queue theirs.
 */
#include "server/SharedSync.h"

#include <fcntl.h>
#include <unistd.h>

void SharedSync::Then(Tell tell) {
    std::unique_lock lock(mutex);
    waiting.push_back(std::move(tell));
    if (isAtIt) return;
    isAtIt = true;
    while (!waiting.empty()) {
        std::vector<Tell> all = std::exchange(waiting, {});
        // Unlocked, so that callbacks can call Then() again; theirs wait for the next round.
        lock.unlock();
        bool isStored = Sync();
        for (Tell& one : all) one(isStored);
        lock.lock();
    }
    isAtIt = false;
}

bool SharedSync::Sync() const {
    int open = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (open < 0) return errno == ENOENT;  // then there is nothing to be written
    bool isStored = fdatasync(open) == 0;
    close(open);
    return isStored;
}
