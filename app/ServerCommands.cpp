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
constexpr int UsualPort = 8642, HighestPort = 65535;
constexpr int MostDays = 36500;

// The server command from the command line, with its options.
struct Order {
    ServerSettings Settings;
    GiftCode Gift;
    std::string Backup;  // path of the backup file
    bool NamesFolder = false;
    void (*Do)(const Order&);
};

// Reads the arguments of the command line from left to right. Throws an exception if an argument is missing or invalid.
class Words {
public:
    explicit Words(const std::vector<std::string>& words) : left(words.begin(), words.end()) {}

    bool More() const { return !left.empty(); }
    bool IsValue() const { return More() && !left.front().starts_with("--"); }
    std::string Text() {
        if (!IsValue() || left.front().empty()) throw std::runtime_error("something is missing; see ./play --help");
        return Next();
    }
    std::string Next() {
        std::string word = left.front();
        left.pop_front();
        return word;
    }
    std::string Path() { return ResolveCallerPath(Text()); }
    int Number(int least, int most) {
        std::string word = Text();
        int number = 0;
        if (!ReadValue(Value(word), number) || number < least || number > most)
            throw std::runtime_error(word + " is no number that fits");
        return number;
    }

private:
    std::deque<std::string> left;
};

void Serve(const Order& order);
void MakeGift(const Order& order);
void BackUp(const Order& order);
void PutBack(const Order& order);

void ReadOption(Words& words, Order& order) {
    std::string option = words.Next();
    if (option == "--server") {
        order.Settings.Folder = words.Path();
        order.NamesFolder = true;
        order.Settings.Port = words.IsValue() ? words.Number(0, HighestPort) : UsualPort;
    } else if (option == "--certificate") {
        order.Settings.Certificate = words.Path();
        order.Settings.PrivateKey = words.Path();
    } else if (option == "--gift") {
        order.Do = MakeGift;
        order.Gift.Code = words.Text();
        order.Gift.Value = words.Text();
    } else if (option == "--backup" || option == "--put-back") {
        order.Do = option == "--backup" ? BackUp : PutBack;
        order.Backup = words.Path();
    } else if (option == "--profile") {
        order.Settings.Folder = GetBuiltInServerFolder(words.Path());
        order.NamesFolder = true;
    } else if (option == "--host") order.Settings.Host = words.Text();
    else if (option == "--test-persons") order.Settings.AcceptsTestUsers = true;
    else if (option == "--uses") order.Gift.Uses = words.Number(1, std::numeric_limits<int>::max());
    else if (option == "--days") order.Gift.ExpiresAt = Clock::GetDeviceTime().AddDays(words.Number(1, MostDays));
    else throw std::runtime_error(option + " is not understood; see ./play --help");
}

void MakeGift(const Order& order) {
    if (order.Gift.Code.size() > GiftCode::MaxLength) throw std::runtime_error("the code is too long to be typed in");
    FileErrors faults = LoadContent("assets/tables");
    for (const FileError& fault : LoadTuning(ContentVariant::B)) faults.push_back(fault);
    if (!faults.empty()) throw std::runtime_error(faults[0].ToText());
    Gift::Parse(order.Gift.Value);  // throws if the reward is invalid, because players could redeem such a code without
                                    // receiving anything
    bool isNew = !std::filesystem::exists(GetDatabaseFile(order.Settings.Folder));
    if (isNew && order.NamesFolder) throw std::runtime_error("no server has run in " + order.Settings.Folder);
    auto database = OpenServerDatabase(order.Settings.Folder);
    if (!GiftCodes(*database, order.Settings).Add(order.Gift)) throw std::runtime_error("that code exists");
    std::printf("The code can be redeemed on the server in %s: a player types it in under Settings, Gift code.\n",
                order.Settings.Folder.c_str());
}

void BackUp(const Order& order) {
    BackUpServerDatabase(order.Settings.Folder, order.Backup);
    std::printf("All that the server in %s has stored is in %s.\n", order.Settings.Folder.c_str(),
                order.Backup.c_str());
}

void PutBack(const Order& order) {
    RestoreServerDatabase(order.Settings.Folder, order.Backup);
    std::printf("The server in %s has what was stored in %s.\n", order.Settings.Folder.c_str(), order.Backup.c_str());
}

// Raises the limit of open files to its maximum, because each connection needs a file descriptor.
void AllowManyFiles() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

void Serve(const Order& order) {
    AllowManyFiles();
    mallopt(M_MMAP_THRESHOLD, 128 << 10);  // otherwise, each thread keeps the memory of its largest request
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);  // must precede the server's threads, which inherit the signal mask

    Server server(order.Settings);
    std::printf("The server listens at %s\n", server.GetAddress().c_str());
    std::fflush(stdout);
    constexpr timespec Pause{1};
    while (sigtimedwait(&endings, nullptr, &Pause) < 0) server.RunMaintenance();
}
}  // namespace

bool ServerCommands::IsServerCommand(const std::vector<std::string>& arguments) {
    const char* const tasks[] = {"--server", "--gift", "--backup", "--put-back"};
    return std::ranges::any_of(tasks, [&](const char* task) { return Contains(arguments, std::string(task)); });
}

int ServerCommands::Run(const std::vector<std::string>& said, const std::string& profileFolder) {
    try {
        Order order{.Settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder)), .Do = Serve};
        for (Words words(said); words.More();) ReadOption(words, order);
        order.Do(order);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "Nothing was done: %s\n", e.what());
        return 1;
    }
}
