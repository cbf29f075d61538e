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

    void SetTitan(Hero& newTitan) {
        titan = &newTitan;
        shownHealth.reset();
        const bool canKillsHealTitan = GetPlayerRecord().GetKillsUntilHeal() > 0;
        viewForPlayer->SetActive(!newTitan.IsPlayer);
        viewForTitan->SetActive(newTitan.IsPlayer && canKillsHealTitan);
        iconTitan->SetPicture("AvatarSkin/" + std::to_string(newTitan.Skin));
        ShowKills();
    }

    void ShowKills() {
        const TitanDataHeroBattle& record = GetPlayerRecord();
        heroKilled->SetText("x" + std::to_string(record.KillHero));
        textKilledHero->SetTerm("Titan/UI_Battle_TitanKillHeal", {record.GetKillsUntilHeal()});
    }

    void LateUpdate() override {
        const bool isFightingTitan = titan && !titan->IsPlayer && !titan->IsDead();
        if (isFightingTitan && shownHealth != titan->Hp) ShowHealth();
    }

    void ShowHealth() {
        const std::string health = MathExtension::Show(std::ceil(titan->Hp));
        const std::string maxHealth = MathExtension::Show(std::ceil(titan->MaxHp));
        shownHealth = titan->Hp;
        hpTitan->SetText(health + "/" + maxHealth);
        hpFilledTitan->SetValue(titan->Hp, titan->MaxHp);
    }

    static const TitanDataHeroBattle& GetPlayerRecord() {
        return TitanGameManager::GetCurrent()->GetDataTitan(*GetPlayer());
    }

    Ref<Hero> titan;
    std::optional<float> shownHealth;
};
COMPONENT(UIMainTitanHUD);
}  // namespace
