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

Enemy* Factory::SpawnEnemy(int enemyId, Point position, float hpBonus, float dmgBonus) {
    auto* looks = ResourceManager::LoadEnemy(enemyId);
    auto* row = Base::Enemy.Find(enemyId);
    if (!looks || !row) return nullptr;
    auto* enemy = Pool::Spawn<Enemy>(*looks, *posEnemy);
    enemy->Entity = row;
    enemy->HpBonus = hpBonus;
    enemy->DmgBonus = dmgBonus;
    enemy->Owner().SetWorldPosition(position);
    enemy->Set();
    enemies.push_back(enemy);
    return enemy;
}

std::vector<Enemy*> Factory::GetLivingEnemies() {
    std::erase_if(enemies, [](auto& e) { return !e || e->IsDead(); });
    return {enemies.begin(), enemies.end()};
}

int Factory::CountLiving(MonsterRarity rarity) {
    return int(std::ranges::count_if(GetLivingEnemies(), [&](Enemy* e) { return e->Entity->Rarity == rarity; }));
}

void Factory::Clear() {
    for (Enemy* enemy : GetLivingEnemies()) enemy->Despawn();
}

void Factory::ClearEnemy(MonsterRarity rarity) {
    for (Enemy* enemy : GetLivingEnemies())
        if (enemy->Entity->Rarity == rarity) enemy->Despawn();
}

void Factory::ApplyNuclearHit(DamageData damage) {
    damage.Value *= Tuning().PerDmgNuclear;
    for (Enemy* enemy : GetLivingEnemies())
        if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
}

void Factory::Freeze(float duration) { Run(freeze, FreezeFor(duration), TimingTag::Update); }

Routine Factory::FreezeFor(float duration) {
    constexpr float step = .2f;
    for (; duration > 0; duration -= step) {
        for (Enemy* enemy : GetLivingEnemies()) enemy->Freeze(duration, ObjectTag::Hero);
        co_await Seconds(step);
    }
}

COMPONENT(Factory)
