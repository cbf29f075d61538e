#include "battle/pets/ThrowingPet.h"
#include "engine/sound/Sound.h"

namespace {
// A drone that fires pellets. Its special attack is a rocket.
class Drone : public ThrowingPet {
public:
    const Template* rocket = nullptr;
    float rocketSpeed = 10;
    FIELDS(rocket, rocketSpeed)

private:
    // Fires immediately instead of waiting for the animation, which only shows the recoil. `effect` is the member
    // function that fires: Shoot() or UseSkill().
    Routine PlayAttack(std::string animation, AttackEffect effect) override {
        constexpr float recoilDuration = .2f;  // seconds
        const std::vector<Collider*> targets = FindTargetsInRange();
        if (targets.empty()) co_return;
        const Point targetPosition = targets.front()->Owner().WorldPosition();
        FaceTowards(targetPosition.X - Owner().WorldPosition().X);
        GetFigure().Play(animation);
        (this->*effect)(targetPosition);
        co_await Seconds(recoilDuration);
    }
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(*rocket, targetPosition, rocketSpeed);
        Sound::Play("rocket", Owner());
    }
};
COMPONENT(Drone, ThrowingPet);
}  // namespace
