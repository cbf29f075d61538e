#include "engine/world/Showing.h"

#include "engine/world/Object.h"

Hold Showing(Object& what) {
    what.SetActive(true);
    return Hold([shown = Ref<Object>(what)] {
        if (shown) shown->SetActive(false);
    });
}
