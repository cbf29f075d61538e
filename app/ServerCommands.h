#pragma once
#include <string>
#include <vector>

// What whoever runs a server says on the command line.
namespace ServerCommands {

constexpr const char* Usage =
    "./play --server DIR [PORT]   runs only the game's server until Ctrl-C, with its database in DIR\n"
    "  --host ADDRESS          listens at this address instead of the loopback address\n"
    "  --certificate FILE KEY  uses HTTPS, which games on other machines require\n"
    "  --test-persons          accepts sign-ins of test persons, which anyone can use\n"
    "./play --backup FILE      saves a backup of the server's database in FILE, also while the server runs\n"
    "./play --put-back FILE    restores a backup, also while the server runs\n"
    "./play --gift CODE VALUE  creates a gift code for a product, or for rewards: 'Currency;Coin;500|Hero;3'\n"
    "  --uses N  --days N      limits the number of players and days; by default, there is no limit\n"
    "  --server DIR            for the last three: uses the server in DIR instead of the game's own\n";

// Whether the command line is one of these.
bool IsServerCommand(const std::vector<std::string>& arguments);
// Carries it out. `profile` is the player's folder unless --profile names another. Returns what the program ends with.
int Run(const std::vector<std::string>& arguments, const std::string& profileFolder);

}  // namespace ServerCommands
