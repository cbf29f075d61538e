#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// A cat whose special attack opens a black hole that pulls in enemies.
class Cat : public Pet {
public:
    const Template* blackHold = nullptr;
    FIELDS(blackHold)

private:
    const Template& GetBlackHole() const { return *blackHold; }

    // The hole opens close to the pet instead of at the target.
    void UseSkill(Point) override {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // avoids constant flashing of the enemies
        const Point position = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Overlap& hole = SpawnBlast(GetBlackHole(), position, strike);
        EndAttackAfter(hole.Owner(), Tuning().ExitBlackHold);
        Sound::Play("space", Owner());
    }
};
COMPONENT(Cat, Pet);
}  // namespace
