#include "battle/fight/Factory.h"

#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
Ref<Factory> current;
}

Factory* Factory::S() { return current; }
void Factory::OnWake() { current = this; }

Enemy* Factory::SpawnEnemy(int id, Point where, float hpBonus, float dmgBonus) {
    auto* looks = ResourceManager::LoadEnemy(id);
    auto* row = Base::Enemy.Find(id);
    if (!looks || !row) return nullptr;
    auto* enemy = Pool::Spawn<Enemy>(*looks, *posEnemy);
    enemy->Entity = row;
    enemy->HpBonus = hpBonus;
    enemy->DmgBonus = dmgBonus;
    enemy->Owner().SetWorldPosition(where);
    enemy->Set();
    enemies.push_back(enemy);
    return enemy;
}

std::vector<Enemy*> Factory::Living() {
    std::erase_if(enemies, [](auto& e) { return !e || e->IsDead(); });
    return {enemies.begin(), enemies.end()};
}

int Factory::CountLiving(MonsterRarity rarity) {
    return int(std::ranges::count_if(Living(), [&](Enemy* e) { return e->Entity->Rarity == rarity; }));
}

void Factory::Clear() {
    for (Enemy* enemy : Living()) enemy->Leave();
}

void Factory::ClearEnemy(MonsterRarity rarity) {
    for (Enemy* enemy : Living())
        if (enemy->Entity->Rarity == rarity) enemy->Leave();
}

void Factory::HitByNuclear(DamageData damage) {
    damage.Value *= Tuning().PerDmgNuclear;
    for (Enemy* enemy : Living())
        if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
}

void Factory::Freeze(float seconds) { Run(freeze, Freezing(seconds), TimingTag::Update); }

Routine Factory::Freezing(float seconds) {
    constexpr float step = .2f;
    for (; seconds > 0; seconds -= step) {
        for (Enemy* enemy : Living()) enemy->Freeze(seconds, ObjectTag::Hero);
        co_await Seconds(step);
    }
}

COMPONENT(Factory)
