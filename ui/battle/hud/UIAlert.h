#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"

// Introduces a boss. After `Duration` seconds, posts On::HideAlert, which resumes the battle.
class UIAlert : public Component {
public:
    Object* content = nullptr;
    Image* posBos = nullptr;  // picture of the boss
    Text *txtNameEnemy = nullptr, *txtDescEnemy = nullptr;
    float Duration = 2.6f;  // seconds
    FIELDS(content, posBos, txtNameEnemy, txtDescEnemy, Duration)

protected:
    void OnWake() override;

private:
    void OnBossAlert(Enemy& boss);
    void ShowBossNameAndDescription(const std::string& bossId);
    void ShowBossPicture(const std::string& bossId);
    Routine ShowBossIntroduction(Ref<Enemy> boss);
};
