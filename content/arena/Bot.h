#pragma once
#include "content/database/Table.h"

ENUM(BotType, Noob, Casual, MidCore, HardCore, Pro)

// How fast a bot gains experience in the arena.
struct BotEntity {
    BotType Type = BotType::Noob;
    int ExpPerSecondMin = 0;  // minimum and maximum are both included
    int ExpPerSecondMax = 0;
    float AgressivePercent = 0;
    FIELDS(Type, ExpPerSecondMin, ExpPerSecondMax, AgressivePercent)
};

struct BotNameEntity {
    int Id = 0;
    std::string BotName;
    FIELDS(Id, BotName)
};

namespace Base {
extern Table<BotType, BotEntity> Bot;
extern ListTable<BotNameEntity> BotName;

// Returns a random name for a bot.
const std::string& GetRandomBotName();
}  // namespace Base
