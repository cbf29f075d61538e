/*
 * Holds the tables of bot types and names, and picks a name by random index, which needs at least
 * one row.
 */
#include "content/arena/Bot.h"

#include "framework/Draws.h"

namespace Base {
Table<BotType, BotEntity> Bot{"Bot", &BotEntity::Type};
ListTable<BotNameEntity> BotName{"BotName"};

const std::string& GetRandomBotName() { return BotName[MathExtension::Random(0, BotName.size() - 1)].BotName; }
}  // namespace Base
