#include "services/account/ArenaCalls.h"

#include <strings.h>

namespace {
// Reads a row of the leaderboard. Ignores the case of member names, but prefers an exact match.
ArenaRankModel ParseRank(Value entry) {
    ArenaRankModel rank;
    rank.ForEachField([&](const Field& field) {
        std::string name(field.Name);
        if (entry.AsMap() && !entry.FindMember(name))
            for (auto& member : *entry.AsMap())
                if (strcasecmp(member.first.c_str(), name.c_str()) == 0) member.first = name;
        ResponseParser::ReadMember(entry, field);
    });
    return rank;
}
}  // namespace

void ReadArenaLeaderboardResponse::ParseResponseData() {
    Value entries = ResponseParser::Parse(RawText);
    if (!entries.AsList()) throw std::runtime_error("The leaderboard is not a list");
    for (auto& entry : *entries.AsList()) Tops.push_back(ParseRank(entry));
}
