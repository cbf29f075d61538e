#include "services/account/ArenaCalls.h"

#include <strings.h>

namespace {
// Gives a member the name `expectedName` if its name differs only in upper and lower case. Does nothing if a member
// already has exactly this name.
void CorrectCaseOfMemberName(Value& object, const std::string& expectedName) {
    Value::Map* members = object.AsMap();
    if (!members || object.FindMember(expectedName)) return;
    for (auto& [name, value] : *members)
        if (strcasecmp(name.c_str(), expectedName.c_str()) == 0) name = expectedName;
}

ArenaRankModel ParseLeaderboardRow(Value row) {
    ArenaRankModel rank;
    rank.ForEachField([&](const Field& field) {
        CorrectCaseOfMemberName(row, std::string(field.Name));
        ResponseParser::ReadMember(row, field);
    });
    return rank;
}
}  // namespace

void ReadArenaLeaderboardResponse::ParseResponseData() {
    const Value leaderboard = ResponseParser::Parse(RawText);
    if (!leaderboard.AsList()) throw std::runtime_error("The leaderboard is not a list");
    for (const Value& row : *leaderboard.AsList()) Tops.push_back(ParseLeaderboardRow(row));
}
