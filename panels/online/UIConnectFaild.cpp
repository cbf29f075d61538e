#include "panels/online/UIConnectFaild.h"

#include "engine/device/Network.h"
#include "engine/world/Scene.h"

COMPONENT(UIConnectFaild, UIView)
COMPONENT_AS(UINoInternetView, UIView)

void UIConnectFaild::TryAgain() {
    if (Network::IsReachable()) Scenes::Load("Splash");
}
