#include "modes/tournament/duel/screens/UIItemHubRound.h"

COMPONENT(UIItemHubRound)
