/*
 * Holds an exclusive lock on a file beside the profile and fails at once instead of waiting.
 */
#include "engine/device/ProfileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>

ScopedHold LockProfile(const std::string& profilePath) {
    const int lockFile = open((profilePath + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lockFile < 0) throw std::runtime_error("its folder is not writable");
    // Closing the descriptor releases the lock, also when the next line throws.
    ScopedHold unlocking([lockFile] { close(lockFile); });
    if (flock(lockFile, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("another instance of the game uses it");
    return unlocking;
}
