#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"

COMPONENT(Wallet)

namespace {
// Dialogs and lessons only dim what lies below.
bool IsPage(Box& box) {
    auto* image = box.Get<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::OnWake() { height = Get<Box>()->H; }

// Over a page it is as high as that page's title, which would look out below it; the close button still works.
void Wallet::Update() {
    constexpr float heightOfTitle = 240;
    Box& box = *Get<Box>();
    box.Order = Order;  // a page may open while it is up: what would cover it then?
    isCovered = raised && (IsPutAway || Screens::IsCovered(Owner()));
    bool isOverPage = isCovered && (IsPutAway || Screens::IsCovered(Owner(), IsPage));
    box.Alpha = raised || !IsPutAway;
    box.H = isOverPage ? heightOfTitle : height;
    if (raised) box.Order = AboveAll;
}
