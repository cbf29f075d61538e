#pragma once
#include <string>
#include <vector>

// What whoever runs a server says on the command line.
namespace ServerCommands {

constexpr const char* Usage =
    "./play --server DIR [PORT]   runs the game's server alone until Ctrl-C, with its database in DIR\n"
    "  --host ADDRESS          listens there, not on this machine alone\n"
    "  --certificate FILE KEY  speaks HTTPS, as it must for games on other machines\n"
    "  --test-persons          lets players link the test persons, whom anybody can claim to be\n"
    "./play --backup FILE      copies into FILE all that the game's own server has stored; with --server DIR, that "
    "one\n"
    "./play --put-back FILE    gives it back what is in FILE. Both may be done while it runs\n"
    "./play --gift CODE VALUE  makes a gift code for a product, or for rewards: 'Currency;Coin;500|Hero;3'\n"
    "  --uses N  --days N      for so many players, and so many days; else for all and for ever\n"
    "  --server DIR            on that server, not on the one that the game runs itself\n";

// Whether the command line is one of these.
bool IsServerCommand(const std::vector<std::string>& arguments);
// Carries it out. `profile` is the player's folder unless --profile names another. Returns what the program ends with.
int Run(const std::vector<std::string>& arguments, const std::string& profileFolder);

}  // namespace ServerCommands
