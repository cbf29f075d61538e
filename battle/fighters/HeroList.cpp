// The heroes of the battle. A hero belongs to the list from its creation until its object is destroyed.
#include "battle/fighters/Hero.h"

namespace {
std::vector<Ref<Hero>> heroes;  // references of destroyed heroes are null
int createdHeroCount = 0;
}  // namespace

void Hero::OnWake() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    heroes.push_back(this);
    createdHeroCount++;
    Identity = std::to_string(createdHeroCount);
}

std::vector<Hero*> Hero::GetAll() {
    std::vector<Hero*> existingHeroes;
    for (Hero* hero : heroes)
        if (hero) existingHeroes.push_back(hero);
    return existingHeroes;
}

Hero* Hero::FindNearest(Point position, float radius, const Hero* excluded) {
    Hero* nearestHero = nullptr;
    float nearestDistance = radius;
    for (Hero* hero : GetAll()) {
        if (hero == excluded || hero->IsDead()) continue;
        const float distance = Distance(hero->Position(), position);
        if (distance <= nearestDistance) {
            nearestHero = hero;
            nearestDistance = distance;
        }
    }
    return nearestHero;
}
