#pragma once
#include <string>
#include <vector>

// Commands for people who run a server: start it, back it up, restore it, and create gift codes.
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

// Whether the arguments contain one of the commands in `Usage`.
bool IsServerCommand(const std::vector<std::string>& arguments);
// Runs the command and returns the program's exit code. Uses the built-in server's data in `profileFolder`, unless the
// arguments name another folder.
int RunServerCommand(const std::vector<std::string>& arguments, const std::string& profileFolder);

}  // namespace ServerCommands
