#include "content/battle/Zone.h"

#include "content/Tokens.h"

bool FromText(std::string_view text, MissionEntity& to) {
    Tokens tokens(text);
    MissionEntity read;
    tokens.Read(0, read.Type);
    bool counts = read.Type != MissionType::Kill && read.Type != MissionType::Destination;
    if (counts && !tokens.Read(1, read.Data)) return false;
    to = read;
    return true;
}

std::string ToText(const MissionEntity& m) {
    bool counts = m.Type != MissionType::Kill && m.Type != MissionType::Destination;
    return NameOf(m.Type) + (counts ? ";" + std::to_string(m.Data) : "");
}
