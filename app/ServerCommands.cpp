#include "app/ServerCommands.h"

#include <malloc.h>
#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "app/GameFolder.h"
#include "content/Content.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "services/account/Gift.h"
#include "services/web/ServerAddress.h"

namespace {
constexpr int DefaultPort = 8642, MaxPort = 65535;
constexpr int MaxDays = 36500;  // maximum number of days until a gift code expires

// The server command from the command line, with its options.
struct Command {
    ServerSettings Settings;
    GiftCode Gift;
    std::string Backup;        // path of the backup file
    bool NamesFolder = false;  // whether the arguments specify the server's folder
    void (*Run)(const Command&);
};

// Reads the arguments of the command line from left to right. Throws an exception if an argument is missing or invalid.
class ArgumentReader {
public:
    explicit ArgumentReader(const std::vector<std::string>& arguments)
        : remaining(arguments.begin(), arguments.end()) {}

    bool HasMore() const { return !remaining.empty(); }
    bool HasValue() const { return HasMore() && !remaining.front().starts_with("--"); }
    std::string ReadText() {
        if (!HasValue() || remaining.front().empty())
            throw std::runtime_error("an argument is missing; see ./play --help");
        return ReadAny();
    }
    std::string ReadAny() {
        std::string argument = remaining.front();
        remaining.pop_front();
        return argument;
    }
    std::string ReadPath() { return ResolveCommandLinePath(ReadText()); }
    int ReadNumber(int min, int max) {
        std::string argument = ReadText();
        int number = 0;
        if (!ReadValue(Value(argument), number) || number < min || number > max)
            throw std::runtime_error(argument + " is not a valid number here");
        return number;
    }

private:
    std::deque<std::string> remaining;
};

void RunServer(const Command& command);
void AddGiftCode(const Command& command);
void CreateBackup(const Command& command);
void RestoreBackup(const Command& command);

void ReadOption(ArgumentReader& arguments, Command& command) {
    std::string option = arguments.ReadAny();
    if (option == "--server") {
        command.Settings.Folder = arguments.ReadPath();
        command.NamesFolder = true;
        command.Settings.Port = arguments.HasValue() ? arguments.ReadNumber(0, MaxPort) : DefaultPort;
    } else if (option == "--certificate") {
        command.Settings.Certificate = arguments.ReadPath();
        command.Settings.PrivateKey = arguments.ReadPath();
    } else if (option == "--gift") {
        command.Run = AddGiftCode;
        command.Gift.Code = arguments.ReadText();
        command.Gift.Value = arguments.ReadText();
    } else if (option == "--backup" || option == "--put-back") {
        command.Run = option == "--backup" ? CreateBackup : RestoreBackup;
        command.Backup = arguments.ReadPath();
    } else if (option == "--profile") {
        command.Settings.Folder = GetBuiltInServerFolder(arguments.ReadPath());
        command.NamesFolder = true;
    } else if (option == "--host") command.Settings.Host = arguments.ReadText();
    else if (option == "--test-persons") command.Settings.AcceptsTestUsers = true;
    else if (option == "--uses") command.Gift.Uses = arguments.ReadNumber(1, std::numeric_limits<int>::max());
    else if (option == "--days")
        command.Gift.ExpiresAt = Clock::GetDeviceTime().AddDays(arguments.ReadNumber(1, MaxDays));
    else throw std::runtime_error("unknown option " + option + "; see ./play --help");
}

void AddGiftCode(const Command& command) {
    if (command.Gift.Code.size() > GiftCode::MaxLength)
        throw std::runtime_error("the code is longer than the game's text field allows");
    FileErrors errors = LoadContent("assets/tables");
    for (const FileError& error : LoadTuning(ContentVariant::B)) errors.push_back(error);
    if (!errors.empty()) throw std::runtime_error(errors[0].ToText());
    // Throws an exception if the reward is invalid. Otherwise, players could redeem the code without receiving
    // anything.
    Gift::Parse(command.Gift.Value);
    bool isNew = !std::filesystem::exists(GetDatabasePath(command.Settings.Folder));
    if (isNew && command.NamesFolder) throw std::runtime_error("there is no server data in " + command.Settings.Folder);
    auto database = OpenServerDatabase(command.Settings.Folder);
    if (!GiftCodes(*database, command.Settings).AddCode(command.Gift))
        throw std::runtime_error("this code already exists");
    std::printf("The code was added to the server in %s. Players enter it under Settings, Gift code.\n",
                command.Settings.Folder.c_str());
}

void CreateBackup(const Command& command) {
    BackUpServerDatabase(command.Settings.Folder, command.Backup);
    std::printf("The data of the server in %s was saved in %s.\n", command.Settings.Folder.c_str(),
                command.Backup.c_str());
}

void RestoreBackup(const Command& command) {
    RestoreServerDatabase(command.Settings.Folder, command.Backup);
    std::printf("The data of the server in %s was restored from %s.\n", command.Settings.Folder.c_str(),
                command.Backup.c_str());
}

// Raises the limit of open files to the allowed maximum, because each connection needs a file descriptor.
void AllowManyFiles() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

void RunServer(const Command& command) {
    AllowManyFiles();
    // Returns large memory blocks to the system as soon as they are freed. Otherwise, each thread keeps the memory of
    // its largest request.
    constexpr int LargeBlockSize = 128 << 10;
    mallopt(M_MMAP_THRESHOLD, LargeBlockSize);
    sigset_t exitSignals;
    sigemptyset(&exitSignals);
    sigaddset(&exitSignals, SIGINT);
    sigaddset(&exitSignals, SIGTERM);
    // Must be called before the server starts its threads, because they inherit the signal mask.
    pthread_sigmask(SIG_BLOCK, &exitSignals, nullptr);

    Server server(command.Settings);
    std::printf("The server listens at %s\n", server.GetAddress().c_str());
    std::fflush(stdout);
    constexpr timespec MaintenanceInterval{1};
    while (sigtimedwait(&exitSignals, nullptr, &MaintenanceInterval) < 0) server.RunMaintenance();
}
}  // namespace

bool ServerCommands::IsServerCommand(const std::vector<std::string>& arguments) {
    const char* const tasks[] = {"--server", "--gift", "--backup", "--put-back"};
    return std::ranges::any_of(tasks, [&](const char* task) { return Contains(arguments, std::string(task)); });
}

int ServerCommands::RunServerCommand(const std::vector<std::string>& arguments, const std::string& profileFolder) {
    try {
        Command command{.Settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder)), .Run = RunServer};
        for (ArgumentReader reader(arguments); reader.HasMore();) ReadOption(reader, command);
        command.Run(command);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "The command failed: %s\n", e.what());
        return 1;
    }
}
