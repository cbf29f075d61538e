#include "ui/battle/hud/UIAlert.h"

#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"

void UIAlert::OnWake() {
    content->SetActive(false);
    Listen(On::ShowAlert, &UIAlert::OnBossAlert);
}

void UIAlert::OnBossAlert(Enemy& boss) {
    std::string id = std::to_string(boss.Entity->Id);
    txtNameEnemy->SetTerm("Enemy_Name/" + id);
    txtDescEnemy->SetTerm("Enemy_Desc/" + id);
    txtDescEnemy->Owner().SetActive(Language::HasText("Enemy_Desc/" + id));
    posBos->Owner().SetActive(posBos->SetPicture("AvatarEnemy/" + id));
    Sound::Play("SFX/Ellite hoặc boss xuất hiện");
    Run(ShowBossIntroduction(&boss));
}

Routine UIAlert::ShowBossIntroduction(Ref<Enemy> boss) {
    content->SetActive(true);
    co_await Seconds(Duration);
    content->SetActive(false);
    if (boss) On::HideAlert.Post(*boss);
}

COMPONENT(UIAlert)
