#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"

// Presents a boss. The battle waits until it is over, so it ends by the clock, whatever there is to be seen.
class UIAlert : public Component {
public:
    Object* content = nullptr;
    Image* posBos = nullptr;  // the boss's picture
    Text *txtNameEnemy = nullptr, *txtDescEnemy = nullptr;
    float Lasts = 2.6f;  // seconds
    FIELDS(content, posBos, txtNameEnemy, txtDescEnemy, Lasts)

protected:
    void OnWake() override;

private:
    void OnShowAlert(Enemy& enemy);
    Routine PresentBoss(Ref<Enemy> boss);
};
