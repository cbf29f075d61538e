/*
 * Shows or hides the dot according to HasNoti, which subclasses override.
 */
#include "panels/UINoti.h"

void UINoti::Redraw() {
    if (content) content->SetActive(HasNoti());
}

COMPONENT(UINotiLink, UINoti);
