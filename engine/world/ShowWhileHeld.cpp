#include "engine/world/ShowWhileHeld.h"

#include "engine/world/Object.h"

ScopedHold ShowTemporarily(Object& object) {
    object.SetActive(true);
    return ScopedHold([reference = Ref<Object>(object)] {
        if (reference) reference->SetActive(false);
    });
}
