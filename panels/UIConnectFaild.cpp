/*
 * Loads the Splash scene once the network is reachable; until then, trying again does nothing.
 */
#include "panels/UIConnectFaild.h"

#include "engine/Network.h"
#include "engine/Scene.h"

COMPONENT(UIConnectFaild, UIView)
COMPONENT_AS(UINoInternetView, UIView)

void UIConnectFaild::TryAgain() {
    if (Network::IsReachable()) Scenes::Load("Splash");
}
