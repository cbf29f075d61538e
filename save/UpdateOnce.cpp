#include "save/UpdateOnce.h"

#include "engine/device/Preferences.h"

void ChangeOnceAfterUpdate(const std::string& version, const std::function<void()>& change) {
    // The key of the preference is the version itself. 0 = done; 1 or missing = pending.
    const bool isPending = Preferences::GetNumber(version, 1) == 1;
    if (!isPending) return;
    change();
    Preferences::Set(version, 0);
}
