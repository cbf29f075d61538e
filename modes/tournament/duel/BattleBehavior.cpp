#include "modes/tournament/duel/BattleBehavior.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Events.h"

COMPONENT(BattleBehavior);

void BattleBehavior::OnWake() { Listen(On::RecognizePlayerInput, &BattleBehavior::OnRecognizePlayerInput); }

void BattleBehavior::SetFighters(Hero& ownBot, Hero& ownPlayer) {
    bot = ownBot;
    player = ownPlayer;
}

void BattleBehavior::OnRecognizePlayerInput(bool isPlayerMoving) {
    if (isPlayerMoving) inputEndTime = Time::Now() + timeCheckPlayerInput;
}

bool BattleBehavior::HasPlayerInput() const { return Time::Now() < inputEndTime; }

bool BattleBehavior::HasApproachPlayer() { return MathExtension::RandomBool(); }
