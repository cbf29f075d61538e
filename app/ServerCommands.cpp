// Command-line options that start a server, create gift codes, and back up or restore the server's data.
#include "app/ServerCommands.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/GameFolder.h"
#include "app/ServerProcess.h"
#include "content/Content.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "services/account/Gift.h"
#include "services/web/BuiltInServer.h"

namespace {
constexpr int DefaultPort = 8642, MaxPort = 65535;
constexpr int MaxDays = 36500;  // maximum number of days until a gift code expires

// The server command from the command line, with its options.
struct Command {
    using Function = void (*)(const Command&);

    Function SelectedFunction;
    ServerSettings Settings;
    GiftCode Gift;
    std::string BackupFile;
    bool HasFolderArgument = false;  // whether the arguments specify the server's folder
};

// Reads the arguments of the command line from left to right. Throws an exception if an argument is missing or invalid.
class ArgumentReader {
public:
    explicit ArgumentReader(const std::vector<std::string>& arguments)
        : remaining(arguments.begin(), arguments.end()) {}

    bool HasMore() const { return !remaining.empty(); }
    bool HasValue() const { return HasMore() && !remaining.front().starts_with("--"); }
    std::string ReadText() {
        const bool isMissing = !HasValue() || remaining.front().empty();
        if (isMissing) throw std::runtime_error("an argument is missing; see ./play --help");
        return ReadArgument();
    }
    // Reads the next argument, which can be an option or a value.
    std::string ReadArgument() {
        std::string argument = remaining.front();
        remaining.pop_front();
        return argument;
    }
    std::string ReadPath() { return ResolveCommandLinePath(ReadText()); }
    int ReadNumber(int min, int max) {
        const std::string argument = ReadText();
        int number = 0;
        const bool isValid = ReadValue(Value(argument), number) && number >= min && number <= max;
        if (!isValid) throw std::runtime_error(argument + " is not a valid number here");
        return number;
    }

private:
    std::deque<std::string> remaining;
};

void LoadTables() {
    FileErrors errors = LoadContent("assets/tables");
    for (const FileError& error : LoadTuning(AbTestVariant::B)) errors.push_back(error);
    if (!errors.empty()) throw std::runtime_error(errors.front().ToText());
}

// Throws an exception if the code is too long for the game's text field, or if the reward is invalid. Without this
// check, players could redeem a code that grants nothing. The tables must be loaded.
void ThrowIfInvalid(const GiftCode& gift) {
    if (gift.Code.size() > GiftCode::MaxLength)
        throw std::runtime_error("the code is longer than the game's text field allows");
    Gift::Parse(gift.Value);
}

void AddGiftCode(const Command& command) {
    LoadTables();
    ThrowIfInvalid(command.Gift);
    const std::string& serverFolder = command.Settings.Folder;
    // A folder from the command line must already contain a database. Without this check, a typing error in the path
    // would create a new server. The built-in server needs no database yet, because OpenServerDatabase() creates one.
    const bool hasDatabase = std::filesystem::exists(GetDatabasePath(serverFolder));
    const bool isWrongFolder = command.HasFolderArgument && !hasDatabase;
    if (isWrongFolder) throw std::runtime_error("there is no server data in " + serverFolder);
    const auto database = OpenServerDatabase(serverFolder);
    const bool isNewCode = GiftCodes(*database, command.Settings).AddCode(command.Gift);
    if (!isNewCode) throw std::runtime_error("this code already exists");
    std::printf("The code was added to the server in %s. Players enter it under Settings, Gift code.\n",
                serverFolder.c_str());
}

void CreateBackup(const Command& command) {
    const std::string& serverFolder = command.Settings.Folder;
    BackUpServerDatabase(serverFolder, command.BackupFile);
    std::printf("The data of the server in %s was saved in %s.\n", serverFolder.c_str(), command.BackupFile.c_str());
}

void RestoreBackup(const Command& command) {
    const std::string& serverFolder = command.Settings.Folder;
    RestoreServerDatabase(serverFolder, command.BackupFile);
    std::printf("The data of the server in %s was restored from %s.\n", serverFolder.c_str(),
                command.BackupFile.c_str());
}

void RunServer(const Command& command) { RunServerUntilStopped(command.Settings); }

// Does not select a function, because --server also names the folder for other commands, as in `--server DIR --gift
// ...`.
void ReadServerOption(ArgumentReader& arguments, Command& command) {
    command.Settings.Folder = arguments.ReadPath();
    command.HasFolderArgument = true;
    command.Settings.Port = arguments.HasValue() ? arguments.ReadNumber(0, MaxPort) : DefaultPort;
}

void ReadProfileOption(ArgumentReader& arguments, Command& command) {
    command.Settings.Folder = GetBuiltInServerFolder(arguments.ReadPath());
    command.HasFolderArgument = true;
}

void ReadCertificateOption(ArgumentReader& arguments, Command& command) {
    command.Settings.Certificate = arguments.ReadPath();
    command.Settings.PrivateKey = arguments.ReadPath();
}

void ReadHostOption(ArgumentReader& arguments, Command& command) { command.Settings.Host = arguments.ReadText(); }

void ReadTestUsersOption(ArgumentReader&, Command& command) { command.Settings.AcceptsTestUsers = true; }

void ReadGiftOption(ArgumentReader& arguments, Command& command) {
    command.SelectedFunction = AddGiftCode;
    command.Gift.Code = arguments.ReadText();
    command.Gift.Value = arguments.ReadText();
}

void ReadUsesOption(ArgumentReader& arguments, Command& command) {
    command.Gift.Uses = arguments.ReadNumber(1, std::numeric_limits<int>::max());
}

void ReadDaysOption(ArgumentReader& arguments, Command& command) {
    command.Gift.ExpiresAt = Clock::GetDeviceTime().AddDays(arguments.ReadNumber(1, MaxDays));
}

void ReadBackupOption(ArgumentReader& arguments, Command& command) {
    command.SelectedFunction = CreateBackup;
    command.BackupFile = arguments.ReadPath();
}

void ReadRestoreOption(ArgumentReader& arguments, Command& command) {
    command.SelectedFunction = RestoreBackup;
    command.BackupFile = arguments.ReadPath();
}

struct Option {
    void (*Read)(ArgumentReader& arguments, Command& command);
    bool IsCommand = false;  // whether the option makes the program work with a server instead of starting the game
};
const std::map<std::string, Option> options = {
    {"--server", {.Read = ReadServerOption, .IsCommand = true}},
    {"--profile", {.Read = ReadProfileOption}},
    {"--certificate", {.Read = ReadCertificateOption}},
    {"--host", {.Read = ReadHostOption}},
    {"--test-persons", {.Read = ReadTestUsersOption}},
    {"--gift", {.Read = ReadGiftOption, .IsCommand = true}},
    {"--uses", {.Read = ReadUsesOption}},
    {"--days", {.Read = ReadDaysOption}},
    {"--backup", {.Read = ReadBackupOption, .IsCommand = true}},
    {"--put-back", {.Read = ReadRestoreOption, .IsCommand = true}},
};

Command ReadCommand(const std::vector<std::string>& arguments, const std::string& profileFolder) {
    Command command{.SelectedFunction = RunServer,  // unless another option selects a function
                    .Settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder))};
    ArgumentReader reader(arguments);
    while (reader.HasMore()) {
        const std::string name = reader.ReadArgument();
        const Option* option = FindValue(options, name);
        if (!option) throw std::runtime_error("unknown option " + name + "; see ./play --help");
        option->Read(reader, command);
    }
    return command;
}
}  // namespace

bool ServerCommands::IsServerCommand(const std::vector<std::string>& arguments) {
    return std::ranges::any_of(arguments, [](const std::string& argument) {
        const Option* option = FindValue(options, argument);
        return option && option->IsCommand;
    });
}

int ServerCommands::RunServerCommand(const std::vector<std::string>& arguments, const std::string& profileFolder) {
    try {
        const Command command = ReadCommand(arguments, profileFolder);
        command.SelectedFunction(command);
        return EXIT_SUCCESS;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "The command failed: %s\n", exception.what());
        return EXIT_FAILURE;
    }
}
