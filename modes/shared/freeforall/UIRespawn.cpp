#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "modes/shared/freeforall/FreeForAll.h"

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
    Object* content = nullptr;
    Text *txtWho = nullptr, *txtFinal = nullptr;
    FIELDS(content, txtWho, txtFinal)

private:
    void OnWake() override { Listen(On::DieHero, &UIRespawn::OnDieHero); }

    void OnDieHero(const HeroDieData& death) {
        if (!death.Victim->IsPlayer) return;
        constexpr double delay = 1.25;  // seconds
        appearanceTime = Time::Now() + delay;
        const std::string killerName = FindKillerName(death.Source);
        if (killerName.empty()) txtWho->SetTerm("Arena/Beaten");
        else txtWho->SetTerm("Arena/BeatenBy", {killerName});
    }

    void LateUpdate() override {
        const bool isTooEarly = !Time::HasReached(appearanceTime);
        const int secondsLeft = isTooEarly ? 0 : FreeForAll::GetCurrent()->GetSecondsUntilPlayerRespawn();
        if (shownSeconds != secondsLeft) ShowSecondsLeft(secondsLeft);
    }

    void ShowSecondsLeft(int secondsLeft) {
        const bool isWaiting = secondsLeft > 0;
        shownSeconds = secondsLeft;
        content->SetActive(isWaiting);
        txtFinal->SetText(std::to_string(secondsLeft));
        if (isWaiting) Pulse(txtFinal->Owner());
    }

    double appearanceTime = 0;  // game time at which the countdown appears
    int shownSeconds = 0;
};
COMPONENT(UIRespawn);
}  // namespace
