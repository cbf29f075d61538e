// A copy of the game, as scripts make them, gets the heap's locks as they stand. The system's own heap is made ready
// for that. The one of the sanitizers is not before clang 17: the copy would wait for ever for a thread that it lacks.
#if __has_feature(address_sanitizer) && __clang_major__ < 17
#include <pthread.h>

namespace __lsan {
void LockThreadRegistry();
void UnlockThreadRegistry();
void LockAllocator();
void UnlockAllocator();
}  // namespace __lsan
namespace __sanitizer {
void StackDepotLockAll();
void StackDepotUnlockAll();
}  // namespace __sanitizer

namespace {
void Lock() {
    __lsan::LockThreadRegistry();
    __lsan::LockAllocator();
    __sanitizer::StackDepotLockAll();
}
void Unlock() {
    __sanitizer::StackDepotUnlockAll();
    __lsan::UnlockAllocator();
    __lsan::UnlockThreadRegistry();
}
const int registered = pthread_atfork(Lock, Unlock, Unlock);
}  // namespace
#endif
