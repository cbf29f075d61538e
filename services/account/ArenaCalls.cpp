#include "services/account/ArenaCalls.h"

#include <strings.h>

namespace {
// Its members may be spelled in any case; the exact spelling wins.
ArenaRankModel ReadRank(Value entry) {
    ArenaRankModel rank;
    rank.ForEachField([&](const Field& field) {
        std::string name(field.Name);
        if (entry.AsMap() && !entry.Find(name))
            for (auto& member : *entry.AsMap())
                if (strcasecmp(member.first.c_str(), name.c_str()) == 0) member.first = name;
        ResponseParser::ReadMember(entry, field);
    });
    return rank;
}
}  // namespace

void ReadArenaLeaderboardResponse::ParseResponseData() {
    Value entries = ResponseParser::Parse(RawText);
    if (!entries.AsList()) throw std::runtime_error("The leaderboard is no list");
    for (auto& entry : *entries.AsList()) Tops.push_back(ReadRank(entry));
}
