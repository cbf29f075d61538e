#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/hud/UICDTimeHud.h"
#include "panels/SceneRoot.h"

namespace {
// Returns the translated name of the monster or bot that killed the player. Returns an empty string if there is no
// killer, or if the killer is the player.
std::string FindKillerName(const Human* killer) {
    if (auto* monster = dynamic_cast<const Enemy*>(killer))
        return Tr("Enemy_Name/" + std::to_string(monster->Entity->Id));
    auto* hero = dynamic_cast<const Hero*>(killer);
    const bool isRival = hero && !hero->IsPlayer;
    return isRival ? hero->Name : "";
}

// While the player is dead, shows the name of the killer and the seconds until the respawn.
class UIRespawn : public Component {
public:
    Object *content = nullptr, *count = nullptr;
    Text *txtWho = nullptr, *txtFinal = nullptr;
    FIELDS(content, count, txtWho, txtFinal)

private:
    void OnWake() override { Listen(On::DieHero, &UIRespawn::OnDieHero); }
    void OnStart() override { battleClock = SceneRoot::GetCurrent()->Owner().FindComponentInChildren<UICDTimeHud>(); }

    void OnDieHero(const HeroDieData& death) {
        if (!death.Victim->IsPlayer) return;
        const std::string killerName = FindKillerName(death.Source);
        if (killerName.empty()) txtWho->SetTerm("Arena/Beaten");
        else txtWho->SetTerm("Arena/BeatenBy", {killerName});
    }

    void LateUpdate() override {
        // Hides this countdown while the clock of the battle shows the final seconds.
        count->SetActive(!battleClock->IsFinalCountdownVisible());
        const int secondsLeft = FreeForAll::GetCurrent()->GetSecondsUntilPlayerRespawn();
        if (shownSeconds != secondsLeft) ShowSecondsLeft(secondsLeft);
    }

    void ShowSecondsLeft(int secondsLeft) {
        const bool isWaiting = secondsLeft > 0;
        shownSeconds = secondsLeft;
        content->SetActive(isWaiting);
        txtFinal->SetText(std::to_string(secondsLeft));
        if (isWaiting) Pulse(txtFinal->Owner());
    }

    const UICDTimeHud* battleClock = nullptr;
    int shownSeconds = 0;
};
COMPONENT(UIRespawn);
}  // namespace
