// The hero that the player steers. PlayerStats.cpp loads its stats from the saved game, and PlayerLoot.cpp contains
// what the player gets for kills and items.
#include "battle/fighters/Player.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/SteeringInput.h"
#include "battle/fighters/WalkAround.h"
#include "battle/pets/Pet.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
Ref<Player> currentPlayer;
}  // namespace

Player* GetPlayer() { return currentPlayer; }

void Player::OnWake() {
    Hero::OnWake();
    IsPlayer = true;
    Identity = "Player";
    if (!currentPlayer) currentPlayer = this;
    Listen(On::KillEnemy, &Player::OnKillEnemy);
}

void Player::OnStart() {
    Hero::OnStart();
    steeringInput = World::Find<SteeringInput>();
}

// Puts on the hero and the gear from the saved game, and loads the stats. The abilities follow separately, because some
// battles offer them later.
void Player::StartNewLife() {
    Entity = &Base::Hero[BattleRules::GetCurrent().GetPlayerSkin()];
    SetSkin(Entity->Id);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon)) ShowMainWeapon(weapon->Index);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::SecondaryWeapon)) ShowSecondaryWeapon(weapon->Index);
    Hero::StartNewLife();
    Pet::SpawnFor(*this, Save::Hero.Pet);
}

void Player::LearnStartAbilities(bool withWeaponAbility) {
    auto* weapon = withWeaponAbility ? Save::Hero.FindEquippedItem(EquipmentType::MainWeapon) : nullptr;
    GetComponent<ApplyAbility>()->LearnStartAbilities(weapon ? weapon->Index : ApplyAbility::NoWeapon);
}

void Player::Update() {
    if (steeringInput) SteerDirection = steeringInput->GetSteerDirection();
    Hero::Update();
    if (IsDead()) return;
    if (SteerDirection) Heading = SteerDirection;               // the hero also turns while it cannot move
    const bool canMove = CanAct() && !Rooted && SpeedMove > 0;  // a web reduces the speed to 0
    const bool isWalking = canMove && SteerDirection;
    if (isWalking) WalkTowards(SteerDirection);
    else SetStatus(HumanStatus::Idle);
    On::RecognizePlayerInput.Post(isWalking);
}

void Player::WalkTowards(Direction direction) {
    const Direction freeDirection = GetDirectionAroundObstacles(Position(), direction, GetBodyRadius());
    Owner().Position += freeDirection * (SpeedMove * Time::Delta());
    FaceTowards(direction.X());
    SetStatus(HumanStatus::Move);
}

void Player::OnDeathAnimationEnded() {
    Hero::OnDeathAnimationEnded();
    On::DieHeroComplete.Post();
}
COMPONENT(Player, Hero);
