#include "engine/screen/ProgressBar.h"
#include "framework/Texts.h"
#include "modes/titan/TitanGameManager.h"

namespace {
// Shows the titan's health. If the player is the titan, shows the number of kills until the next healing instead.
class UIMainTitanHUD : public Component {
public:
    Object *viewForPlayer = nullptr, *viewForTitan = nullptr;
    Image* iconTitan = nullptr;
    Text* hpTitan = nullptr;
    ProgressBar* hpFilledTitan = nullptr;
    Text* textKilledHero = nullptr;
    Text* heroKilled = nullptr;  // number of heroes that the player has killed as the titan
    FIELDS(viewForPlayer, viewForTitan, iconTitan, hpTitan, hpFilledTitan, textKilledHero, heroKilled)

private:
    void OnWake() override {
        Listen(On::TitanSetNewTitan, &UIMainTitanHUD::SetTitan);
        Listen(On::TitanHeroDie, &UIMainTitanHUD::ShowKills);
    }

    void SetTitan(Hero& hero) {
        titan = &hero;
        health.reset();
        viewForPlayer->SetActive(!hero.IsPlayer);
        viewForTitan->SetActive(hero.IsPlayer && GetPlayerRecord().GetKillsUntilHeal() > 0);
        iconTitan->SetPicture("AvatarSkin/" + std::to_string(hero.Skin));
        ShowKills();
    }

    void ShowKills() {
        heroKilled->SetText("x" + std::to_string(GetPlayerRecord().KillHero));
        textKilledHero->SetTerm("Titan/UI_Battle_TitanKillHeal", {GetPlayerRecord().GetKillsUntilHeal()});
    }

    void LateUpdate() override {
        if (!titan || titan->IsPlayer || titan->IsDead() || health == titan->Hp) return;
        health = titan->Hp;
        hpTitan->SetText(MathExtension::Show(std::ceil(titan->Hp)) + "/" +
                         MathExtension::Show(std::ceil(titan->MaxHp)));
        hpFilledTitan->SetValue(titan->Hp, titan->MaxHp);
    }

    static const TitanDataHeroBattle& GetPlayerRecord() { return TitanGameManager::S()->GetDataTitan(*Player::S()); }

    Ref<Hero> titan;
    std::optional<float> health;  // health that is currently shown
};
COMPONENT(UIMainTitanHUD)
}  // namespace
