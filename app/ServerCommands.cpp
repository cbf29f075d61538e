// Reads the command-line options for people who run a server. ServerCommand.cpp runs the command.
#include "app/ServerCommands.h"

#include <cstdio>
#include <cstdlib>

#include "app/ArgumentReader.h"
#include "app/ServerCommand.h"
#include "engine/base/Time.h"
#include "save/Search.h"
#include "services/web/BuiltInServer.h"

namespace {
using RunFunction = void (*)(const ServerCommand&);

constexpr int DefaultPort = 8642, MaxPort = 65535;
// A hundred years of 365 days.
constexpr int MaxDays = 36500;  // maximum number of days until a gift code expires

// Sets what the program does. Without this call, it runs a server.
void SelectFunction(ServerCommand& command, RunFunction run) {
    // RunServer doubles as the mark for "nothing selected yet". Repeating an option such as --gift
    // is refused as well, since Run has already changed.
    const bool isAlreadySelected = command.Run != RunServer;
    if (isAlreadySelected) throw std::runtime_error("only one of --gift, --backup and --put-back is possible");
    command.Run = run;
}

// Does not select a function, because --server also names the folder for other commands, such as --gift.
void ReadServerOption(ArgumentReader& arguments, ServerCommand& command) {
    command.Settings.Folder = arguments.ReadPath();
    command.HasFolderArgument = true;
    // The port is optional: "--server data 9000" uses 9000, while "--server data --gift" uses
    // 8642, because HasValue() does not accept a word that starts with "--".
    command.Settings.Port = arguments.HasValue() ? arguments.ReadNumber(0, MaxPort) : DefaultPort;
}

void ReadProfileOption(ArgumentReader& arguments, ServerCommand& command) {
    // The path names a player's profile, from which the folder of its built-in server is derived.
    // --server sets the same field, so the later of the two options wins.
    command.Settings.Folder = GetBuiltInServerFolder(arguments.ReadPath());
    command.HasFolderArgument = true;
}

// Expects two paths in this order, the certificate and then its key; ReadPath() throws if the
// second is missing.
void ReadCertificateOption(ArgumentReader& arguments, ServerCommand& command) {
    command.Settings.Certificate = arguments.ReadPath();
    command.Settings.PrivateKey = arguments.ReadPath();
}

void ReadHostOption(ArgumentReader& arguments, ServerCommand& command) { command.Settings.Host = arguments.ReadText(); }

void ReadTestPersonsOption(ArgumentReader&, ServerCommand& command) { command.Settings.AcceptsTestUsers = true; }

// Only stores the two texts. AddGiftCode checks them later, once it has loaded the tables that the
// check needs.
void ReadGiftOption(ArgumentReader& arguments, ServerCommand& command) {
    SelectFunction(command, AddGiftCode);
    command.Gift.Code = arguments.ReadText();
    command.Gift.Value = arguments.ReadText();
}

void ReadUsesOption(ArgumentReader& arguments, ServerCommand& command) {
    // Starts at 1, so a code with no uses cannot be asked for.
    command.Gift.Uses = arguments.ReadNumber(1, std::numeric_limits<int>::max());
}

void ReadDaysOption(ArgumentReader& arguments, ServerCommand& command) {
    // Counts from the device's time at the moment the option is read: "--days 30" expires 30 days
    // after the command was entered.
    command.Gift.ExpiresAt = Clock::GetDeviceTime().AddDays(arguments.ReadNumber(1, MaxDays));
}

void ReadBackupOption(ArgumentReader& arguments, ServerCommand& command) {
    SelectFunction(command, CreateBackup);
    command.BackupFile = arguments.ReadPath();
}

void ReadPutBackOption(ArgumentReader& arguments, ServerCommand& command) {
    // Shares BackupFile with --backup. That is unambiguous, because SelectFunction lets only one
    // of them through.
    SelectFunction(command, RestoreBackup);
    command.BackupFile = arguments.ReadPath();
}

struct Option {
    // Has to take exactly the option's own values from the reader, since ReadCommand treats the
    // next argument as the name of an option.
    void (*Read)(ArgumentReader& arguments, ServerCommand& command);
    bool IsCommand = false;  // whether the option makes the program work with a server instead of starting the game
};
// Options without IsCommand only add details. "--profile DIR" alone therefore still starts the
// game, while "--profile DIR --backup FILE" works with the server.
const std::map<std::string, Option> options = {
    {"--server", {.Read = ReadServerOption, .IsCommand = true}},
    {"--profile", {.Read = ReadProfileOption}},
    {"--certificate", {.Read = ReadCertificateOption}},
    {"--host", {.Read = ReadHostOption}},
    {"--test-persons", {.Read = ReadTestPersonsOption}},
    {"--gift", {.Read = ReadGiftOption, .IsCommand = true}},
    {"--uses", {.Read = ReadUsesOption}},
    {"--days", {.Read = ReadDaysOption}},
    {"--backup", {.Read = ReadBackupOption, .IsCommand = true}},
    {"--put-back", {.Read = ReadPutBackOption, .IsCommand = true}},
};

// Begins with the settings of the profile's built-in server and lets the options overwrite single
// fields from left to right. Details may stand before or after their command, so "--uses 5 --gift
// CODE REWARD" works too.
ServerCommand ReadCommand(const std::vector<std::string>& arguments, const std::string& profileFolder) {
    ServerCommand command{.Run = RunServer, .Settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder))};
    ArgumentReader reader(arguments);
    while (reader.HasMore()) {
        const std::string name = reader.ReadArgument();
        const Option* option = FindValue(options, name);
        // A surplus value ends up here as well: in "--host NAME extra", the word "extra" is looked
        // up as an option and refused.
        if (!option) throw std::runtime_error("unknown option " + name + "; see ./play --help");
        option->Read(reader, command);
    }
    return command;
}
}  // namespace

// Looks at all arguments, whatever their position, and does not check whether they form a valid
// command; ReadCommand does that.
bool ServerCommands::IsServerCommand(const std::vector<std::string>& arguments) {
    return std::ranges::any_of(arguments, [](const std::string& argument) {
        const Option* option = FindValue(options, argument);
        return option && option->IsCommand;
    });
}

int ServerCommands::RunServerCommand(const std::vector<std::string>& arguments, const std::string& profileFolder) {
    try {
        const ServerCommand command = ReadCommand(arguments, profileFolder);
        // Runs only after the whole line was read, so a mistake in the last option stops the
        // command before it changes any data.
        command.Run(command);
        return EXIT_SUCCESS;
    } catch (const std::exception& exception) {
        // Errors in the options and failures of the command itself both end here, as one line of
        // text and a failing exit code.
        std::fprintf(stderr, "The command failed: %s\n", exception.what());
        return EXIT_FAILURE;
    }
}
