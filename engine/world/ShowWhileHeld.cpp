#include "engine/world/ShowWhileHeld.h"

#include "engine/world/Object.h"

Hold ShowTemporarily(Object& object) {
    object.SetActive(true);
    return Hold([reference = Ref<Object>(object)] {
        if (reference) reference->SetActive(false);
    });
}
