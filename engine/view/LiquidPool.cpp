#include "engine/view/LiquidPool.h"

COMPONENT(LiquidPool);

namespace {
std::vector<const LiquidPool*> enabledPools;
}

void LiquidPool::OnEnable() { enabledPools.push_back(this); }
void LiquidPool::OnDisable() { std::erase(enabledPools, this); }

const LiquidPool* LiquidPool::FindAt(Point position) {
    for (const LiquidPool* pool : enabledPools)
        if (pool->Contains(position)) return pool;
    return nullptr;
}

bool LiquidPool::Contains(Point position) const {
    const Vec offset = position - Owner().WorldPosition();
    return offset.ScaledBy({2 / Size.X, 2 / Size.Y}).Length() < 1;
}
