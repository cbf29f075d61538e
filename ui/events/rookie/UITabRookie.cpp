#include "ui/events/rookie/UITabRookie.h"

#include "panels/UINoti.h"
#include "panels/dialogs/ShowToast.h"
#include "save/quests/Rookie.h"
#include "ui/events/rookie/UIRookie.h"

COMPONENT(UITabRookie);

void UITabRookie::Set(int shownDay, bool isSelected) {
    index = shownDay;
    txtNumber->SetText(std::to_string(shownDay + 1));
    objActive->SetActive(isSelected);
    objLock->SetActive(Save::Rookie.Day < shownDay);
    GetComponent<UINoti>()->Redraw();
}

void UITabRookie::OnClick() {
    if (objLock->IsSelfActive()) ShowToast("Rookie_You_Need_Unlock_Last_Day");
    else Owner().FindComponentInParents<UIRookie>()->SelectDay(index);
}

namespace {
// The dot of a tab. It is visible if a reward of the tab's day can be claimed.
class UINotiTabRookie : public UINoti {
    bool HasNoti() override { return Save::Rookie.HasClaimableMission(GetComponent<UITabRookie>()->GetDay()); }
};
COMPONENT(UINotiTabRookie, UINoti);
}  // namespace
