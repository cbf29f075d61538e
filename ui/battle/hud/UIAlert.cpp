#include "ui/battle/hud/UIAlert.h"

#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"

void UIAlert::OnWake() {
    content->SetActive(false);
    Listen(On::ShowAlert, &UIAlert::OnBossAlert);
}

void UIAlert::OnBossAlert(Enemy& boss) {
    const std::string bossId = std::to_string(boss.Entity->Id);
    txtNameEnemy->SetTerm("Enemy_Name/" + bossId);
    txtDescEnemy->SetTerm("Enemy_Desc/" + bossId);
    txtDescEnemy->Owner().SetActive(Language::HasText("Enemy_Desc/" + bossId));
    const bool hasPicture = posBos->SetPicture("AvatarEnemy/" + bossId);
    posBos->Owner().SetActive(hasPicture);
    Sound::Play("SFX/Ellite hoặc boss xuất hiện");
    Run(ShowBossIntroduction(&boss));
}

Routine UIAlert::ShowBossIntroduction(Ref<Enemy> boss) {
    content->SetActive(true);
    co_await Seconds(Duration);
    content->SetActive(false);
    if (boss) On::HideAlert.Post(*boss);
}

COMPONENT(UIAlert);
