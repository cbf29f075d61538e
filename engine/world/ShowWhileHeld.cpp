#include "engine/world/ShowWhileHeld.h"

#include "engine/world/Object.h"

Hold ShowWhileHeld(Object& what) {
    what.SetActive(true);
    return Hold([shown = Ref<Object>(what)] {
        if (shown) shown->SetActive(false);
    });
}
