#include "battle/BattleCamera.h"

#include "engine/Draw.h"
#include "framework/Events.h"

COMPONENT(BattleCamera, Camera)

void BattleCamera::OnWake() {
    Size = Draw::ScreenSize().Y / 200 * 1.3f;
    Listen(On::ChangeCameraSize, &BattleCamera::OnChangeCameraSize);
}
