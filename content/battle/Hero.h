#pragma once
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Enemy.h"
#include "engine/base/Event.h"

ENUM(HeroType, Max, Thor, Goku, Selena, Ironman, Wukong, Batman, SantaClaus, Hulk, Gundam, Yasuo, Angel, Gojo, Tanjiro,
     ShibaNinja)
EVENT(ShowIntroHero, 53, HeroType)
EVENT(BuyBattlePassCharacter, 249, HeroType)

// A hero. In the player's collection, heroes are called skins.
struct HeroEntity : HumanEntity {
    int Id = 0;  // a HeroType; the ID of the signature ability is 1000 + Id
    std::string skinName;
    float RateCrit = 0;  // critical hit rate in percent, like DmgCrit
    float DmgCrit = 0;
    float RotateSpeed = 0;  // rotation speed of the knives
    int NumberInKnife = 0;
    int NumberOutKnife = 0;
    float MaxRotateSpeed = 0;
    int MaxNumberInKnife = 0;
    int MaxNumberOutKnife = 0;
    std::optional<ReceiveData> Cost;  // how players get the hero; empty = owned from the start
    int Power = 0;
    float PerHp = 0;  // fraction of `Hp` that each level adds; PerDmg does the same for `Dmg`
    float PerDmg = 0;
    std::vector<StarData> Stars;  // bonus of each star
    FIELDS_AFTER(HumanEntity, Id, skinName, RateCrit, DmgCrit, RotateSpeed, NumberInKnife, NumberOutKnife,
                 MaxRotateSpeed, MaxNumberInKnife, MaxNumberOutKnife, Cost, Power, PerHp, PerDmg, Stars)
};

namespace Base {
extern Table<int, HeroEntity> Hero;
}
