#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/hud/UICDTimeHud.h"
#include "panels/SceneRoot.h"

namespace {
// While the player is dead, shows the name of the killer and the seconds until the respawn.
class UIRespawn : public Component {
public:
    Object *content = nullptr, *count = nullptr;
    Text *txtWho = nullptr, *txtFinal = nullptr;
    FIELDS(content, count, txtWho, txtFinal)

private:
    void OnWake() override { Listen(On::DieHero, &UIRespawn::OnDieHero); }
    void OnStart() override { clock = SceneRoot::GetCurrent()->Owner().FindComponentInChildren<UICDTimeHud>(); }

    void OnDieHero(const HeroDieData& death) {
        if (!death.Victim->IsPlayer) return;
        const Human* killer = death.Source;
        auto* monster = dynamic_cast<const Enemy*>(killer);
        auto* rival = dynamic_cast<const Hero*>(killer);
        if (monster) txtWho->SetTerm("Arena/BeatenBy", {Tr("Enemy_Name/" + std::to_string(monster->Entity->Id))});
        else if (rival && !rival->IsPlayer) txtWho->SetTerm("Arena/BeatenBy", {rival->Name});
        else txtWho->SetTerm("Arena/Beaten");
    }

    void LateUpdate() override {
        count->SetActive(
            !clock->IsFinalCountdownVisible());  // hides this countdown while the clock shows the final seconds
        int secondsLeft = FreeForAll::GetCurrent()->GetSecondsUntilPlayerRespawn();
        if (shownSeconds == secondsLeft) return;
        shownSeconds = secondsLeft;
        content->SetActive(secondsLeft > 0);
        txtFinal->SetText(std::to_string(secondsLeft));
        if (secondsLeft > 0) Pulse(txtFinal->Owner());
    }

    const UICDTimeHud* clock = nullptr;
    int shownSeconds = 0;
};
COMPONENT(UIRespawn)
}  // namespace
