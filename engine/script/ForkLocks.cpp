// Scripts fork the game (see Copy.h). If another thread holds a lock at this moment, the lock stays locked in the child
// process. The C library handles this for its own heap, but the sanitizers do so only since clang 17. For older
// versions, this file acquires their locks before each fork.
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
