#include "battle/fight/Factory.h"

#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
Ref<Factory> currentFactory;
}

Factory* Factory::GetCurrent() { return currentFactory; }
void Factory::OnWake() { currentFactory = this; }

Enemy* Factory::SpawnEnemy(int enemyId, Point position, float hpBonus, float dmgBonus) {
    const Template* prefab = ResourceManager::LoadEnemy(enemyId);
    const EnemyEntity* enemyType = Base::Enemy.Find(enemyId);
    if (!prefab || !enemyType) return nullptr;
    Object& parent = *posEnemy;
    auto* enemy = Pool::Spawn<Enemy>(*prefab, parent);
    enemy->Entity = enemyType;
    enemy->HpBonus = hpBonus;
    enemy->DmgBonus = dmgBonus;
    enemy->Owner().SetWorldPosition(position);
    enemy->StartNewLife();
    enemies.push_back(enemy);
    return enemy;
}

std::vector<Enemy*> Factory::GetLivingEnemies() {
    std::erase_if(enemies, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return {enemies.begin(), enemies.end()};
}

int Factory::CountLivingEnemies(MonsterRarity rarity) {
    return int(
        std::ranges::count_if(GetLivingEnemies(), [&](Enemy* enemy) { return enemy->Entity->Rarity == rarity; }));
}

void Factory::Clear() {
    for (Enemy* enemy : GetLivingEnemies()) enemy->Despawn();
}

void Factory::ClearEnemy(MonsterRarity rarityToRemove) {
    for (Enemy* enemy : GetLivingEnemies())
        if (enemy->Entity->Rarity == rarityToRemove) enemy->Despawn();
}

void Factory::DamageNormalEnemies(DamageData damage) {
    damage.Value *= Tuning().PerDmgNuclear;
    for (Enemy* enemy : GetLivingEnemies())
        if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
}

void Factory::Freeze(float duration) { Run(freezing, KeepEnemiesFrozen(duration), TimingTag::Update); }

Routine Factory::KeepEnemiesFrozen(float duration) {
    constexpr float interval = .2f;
    for (; duration > 0; duration -= interval) {
        for (Enemy* enemy : GetLivingEnemies()) enemy->Freeze(duration, ObjectTag::Hero);
        co_await Seconds(interval);
    }
}

COMPONENT(Factory);
