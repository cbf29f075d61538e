#include "ui/menu/LinkHint.h"

#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/web/ServerAddress.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIMainMenu.h"

namespace {
const std::string WasReadKey = "Greetings/ToldToLink";  // preference key that is set after the player has read the hint

bool IsOnBattleTab() { return GetPanel<UIMainMenu>().IsActive() && GetMenuScene()->IsTopmostScreen(); }

Routine ShowUntilRead(MenuGameScene&) {
    constexpr float displayDuration = 4, readingTime = 3;  // seconds
    const std::string hint = Tr("Cloud/KeepBought");
    GetPanel<UIToast>().Show(hint, displayDuration);
    const double readAt = Time::Now() + readingTime;
    co_await Until([readAt] { return Time::Now() >= readAt || !IsOnBattleTab(); });
    if (IsOnBattleTab()) Preferences::Set(WasReadKey, 1);
    else GetPanel<UIToast>().HideIfShowing(hint);
}
}  // namespace

bool LinkHint::IsDue() {
    const bool canLoseProgress = UsesRemoteServer() && Account::GetLinkedAccountId().empty();
    const bool hasPaid = !Save::General.PaymentHashes.empty();
    const bool isOtherToastVisible = GetPanel<UIToast>().m_ObjContent->IsActive();
    return canLoseProgress && hasPaid && IsOnBattleTab() && !isOtherToastVisible && !Preferences::HasKey(WasReadKey);
}

void LinkHint::Show() {
    MenuGameScene& menu = *GetMenuScene();
    menu.Run(ShowUntilRead(menu));  // a routine must belong to a component, which is its parameter
}
