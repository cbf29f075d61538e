#include "server/Server.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/RandomStream.h"
#include "tests/server/OwnServer.h"

namespace {
namespace fs = std::filesystem;
constexpr int Patience = 30;  // seconds that a busy machine may need for what comes at once on a free one

std::string Repeated(const std::string& text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
}

struct Request {
    std::string Method, Path, Body = "{}";
};
// Every call that names an account; the one that ends it comes last.
std::vector<Request> OwnCalls() {
    return {{"POST", "/users/{id}/link", LinkOf("ada")},
            {"POST", "/users/{id}/unlink", R"({"ProviderId":"google.com"})"},
            {"PUT", "/users/{id}", R"({"Name":"Ada","Avatar":""})"},
            {"PUT", "/users/{id}", R"({"Metadata":"{\"User\":\"\"}","AppVersion":"1.0.0"})"},
            {"GET", "/users/{id}"},
            {"GET", "/users/{id}/versions"},
            {"POST", "/arena/{id}", R"({"Score":12,"StartTime":"2026-01-05 00:00:00"})"},
            {"GET", "/arena/tops/{id}"},
            {"POST", "/gift-code/{id}/preview", R"({"Id":"MOON","Name":"MOON","Progress":"hers"})"},
            {"PUT", "/gift-code/{id}", R"({"Id":"MOON","Name":"MOON","Progress":"hers"})"},
            {"DELETE", "/users/{id}"}};
}

class ServerTest : public OwnServer {
protected:
    // A connection over which these bytes have gone.
    int Begin(const std::string& bytes, const char* from = "127.0.0.1") {
        std::string address = server->GetAddress();
        sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(std::stoi(address.substr(address.rfind(':') + 1)))};
        to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        sockaddr_in own{.sin_family = AF_INET};
        inet_pton(AF_INET, from, &own.sin_addr);
        int line = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(bind(line, reinterpret_cast<sockaddr*>(&own), sizeof own), 0);
        EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&to), sizeof to), 0);
        send(line, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        return line;
    }
    // Sends these bytes, and returns the status that comes back; 0 for none.
    int SendRaw(const std::string& bytes) {
        int line = Begin(bytes);
        char answer[16] = {};
        recv(line, answer, sizeof answer - 1, MSG_WAITALL);
        close(line);
        return std::atoi(answer + std::strlen("HTTP/1.1"));
    }
    // For how long a line is borne on which only that comes now and then.
    double SecondsOn(int line, const std::string& bytes) {
        using Steady = std::chrono::steady_clock;
        auto begin = Steady::now();
        auto passed = [&] { return std::chrono::duration<double>(Steady::now() - begin).count(); };
        pollfd end{.fd = line, .events = POLLIN};
        while (passed() < Patience && poll(&end, 1, 50) == 0) send(line, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        close(line);
        return passed();
    }
    // Ends the server as a crash would, with its log beside the file.
    void Crash() {
        std::string file = GetDatabaseFile(settings.Folder), aside = settings.Folder + "/aside";
        fs::copy(file, aside);
        fs::copy(file + "-wal", aside + "-wal");
        server = nullptr;
        fs::rename(aside, file);
        fs::rename(aside + "-wal", file + "-wal");
    }
};

TEST_F(ServerTest, ItsHostLearnsWhichFileIsDamaged) {
    server = nullptr;
    WriteFile(GetDatabaseFile(settings.Folder), "This is no database, but long enough to be taken for one.");
    try {
        Start();
        ADD_FAILURE() << "it began without its accounts";
    } catch (const Database::Damaged& fault) {
        EXPECT_TRUE(std::string(fault.what()).starts_with(GetDatabaseFile(settings.Folder))) << fault.what();
    }
}

TEST_F(ServerTest, OnlyTheOwnerWithTheGamesKeyGetsAtAnAccount) {
    Caller ada = SignIn("phone"), thief = SignIn("other"), stranger = ada, stray = ada;
    thief.Id = ada.Id;
    stranger.Token = "";
    stray.ApiKey = "0";
    for (auto& [method, path, body] : OwnCalls()) {
        SCOPED_TRACE(method + " " + path);
        EXPECT_EQ(thief.Ask(method, path, body).Status, 403);
        EXPECT_EQ(stranger.Ask(method, path, body).Status, 403);
        EXPECT_EQ(stray.Ask(method, path, body).Status, 401);
        HttpResponse answer = ada.Ask(method, path, body);
        EXPECT_EQ(answer.Status, 200);
        if (path.ends_with("/link")) ada.Become(answer);
    }
    EXPECT_EQ(ada.Ask("GET", "/users/{id}").Status, 403) << "it is deleted";
    EXPECT_NE(SignIn("phone").Id, ada.Id);
}

TEST_F(ServerTest, RefusesWhatMakesNoSense) {
    Caller ada = SignIn("phone");
    std::string huge = R"({"Metadata":")" + std::string(Accounts::MaxCloudSaveSize + 1, 'x') + R"("})";
    const std::pair<Request, int> cases[] = {
        {{"POST", "/users"}, 400},
        {{"POST", "/users", R"({"Id":7})"}, 400},
        {{"POST", "/users", "[]"}, 400},
        {{"POST", "/users", R"({"Id":)" + std::string(10'000, '[')}, 400},
        {{"POST", "/users", R"({"Id":")" + std::string(100'000, 'x') + "\"}"}, 413},
        {{"POST", "/users/{id}/link", R"({"UserId":"ada"})"}, 400},
        {{"POST", "/users/{id}/link", R"({"ProviderId":"google.com"})"}, 400},
        {{"POST", "/users/{id}/link", R"({"ProviderId":"google.com","UserId":"ada"})"}, 401},
        {{"POST", "/users/{id}/unlink", R"({"ProviderId":"device"})"}, 400},
        {{"PUT", "/users/{id}", R"({"Metadata":""})"}, 400},
        {{"PUT", "/users/{id}", huge}, 413},
        {{"PUT", "/users/{id}", "[0" + Repeated(",0", 1'000'000) + "]"}, 400},
        {{"POST", "/arena/{id}", R"({"Score":-1})"}, 400},
        {{"POST", "/arena/{id}", R"({"Score":1000001})"}, 400},
        {{"POST", "/arena/{id}", R"({"Score":"many"})"}, 400},
        {{"PUT", "/gift-code/{id}"}, 400},
        {{"PUT", "/gift-code/{id}", R"({"Id":"' OR 1=1 --"})"}, 901},
        {{"GET", "/users"}, 404},
        {{"GET", "/users/"}, 404},
        {{"PATCH", "/users/{id}"}, 404},
        {{"POST", "/" + std::string(5000, 'a')}, 404},
    };
    for (auto& [request, status] : cases)
        EXPECT_EQ(ada.Ask(request.Method, request.Path, request.Body).Status, status)
            << request.Method << " " << request.Path.substr(0, 40) << " " << request.Body.substr(0, 60);
    EXPECT_EQ(Caller::Member(ada.Ask("GET", "/users/{id}"), "SaveVersion"), "0");
}

TEST_F(ServerTest, DoesNotKeepHeadersWithoutEnd) {
    auto askWith = [&](int headers) {
        std::string request = "GET /api/user-tier/get HTTP/1.1\r\n";
        for (int i = 0; i < headers; i++) request += "Name: value\r\n";
        return SendRaw(request + "\r\n");
    };
    EXPECT_EQ(askWith(10'000), 431);
    EXPECT_EQ(SendRaw("GET /" + std::string(100'000, 'a') + " HTTP/1.1\r\n\r\n"), 414);
    EXPECT_EQ(askWith(100), 200);
}

TEST_F(ServerTest, SlowCallersHoldUpNobody) {
    Caller ada = SignIn("phone");
    std::vector<int> slow;
    for (int i = 0; i < 100; i++) slow.push_back(Begin("G"));
    auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(ada.Ask("GET", "/users/{id}").Status, 200);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(Patience));
    for (int line : slow) close(line);
}

TEST_F(ServerTest, WhoIsSilentOrTakesTooLongIsHungUpOn) {
    settings.IdleTimeout = 1;
    settings.TransferTimeout = 3;
    Start();
    double silent = SecondsOn(Begin("GET /"), "");
    EXPECT_TRUE(silent > .5 && silent < Patience) << silent;
    std::string head = "POST /api/v1/users HTTP/1.1\r\nHost: a\r\nx-api-key: " + settings.ApiKey;
    double slow = SecondsOn(Begin(head + "\r\nContent-Length: 9000\r\n\r\n"), "x");
    EXPECT_TRUE(slow > 2.5 && slow < Patience) << slow;
    double endless = SecondsOn(Begin(head + "\r\n"), "a: b\r\n");
    EXPECT_TRUE(endless > 2.5 && endless < Patience) << endless;
}

TEST_F(ServerTest, WhoHasNoKeyIsRefusedBeforeHeSendsHisBody) {
    EXPECT_EQ(SendRaw("POST /api/v1/users HTTP/1.1\r\nHost: a\r\nContent-Length: 12000000\r\n\r\n"), 401);
    Caller ada = SignIn("phone");
    ada.Token = "old";
    std::string copy = R"({"Metadata":")" + std::string(Accounts::MaxCloudSaveSize, 'x') + R"("})";
    EXPECT_EQ(ada.Ask("PUT", "/users/{id}", copy).Status, 403) << "a game must hear that its token is too old";
}

TEST_F(ServerTest, LargeRequestsTakeNoRoomFromOthers) {
    settings.MaxTransferMemory = 3 << 20;
    Start();
    Caller ada = SignIn("phone");
    std::string head = "PUT /api/v1/users/" + ada.Id + " HTTP/1.1\r\nHost: a\r\nx-api-key: " + ada.ApiKey +
                       "\r\nAuthorization: Bearer " + ada.Token + "\r\nContent-Length: 3000000\r\n\r\n";
    auto upload = [&](size_t size) {
        return ada.Ask("PUT", "/users/{id}", R"({"Metadata":")" + std::string(size, 'x') + R"("})").Status;
    };
    std::vector<pollfd> unfinished;
    for (int i = 0; i < 60; i++)
        unfinished.push_back({.fd = Begin(head + std::string(60'000, 'x'), "127.0.0.2"), .events = POLLIN});
    EXPECT_EQ(upload(50'000), 200);
    EXPECT_GT(poll(unfinished.data(), unfinished.size(), Patience * 1000), 0) << "none was hung up on";
    for (auto& line : unfinished) close(line.fd);
}

TEST_F(ServerTest, NamesAndPicturesDoOthersNoHarm) {
    Caller ada = SignIn("phone");
    const std::pair<std::string, std::string> names[] = {
        {"Ada", "Ada"},         {"  Ada\\n\\r\\tB.\\u0007 ", "Ada B."},        {"\\u202eadA\\u200b", "adA"},
        {"\\u2028\\u00a0", ""}, {std::string(256, 'W'), std::string(32, 'W')}, {"Ánh 👩‍🚀", "Ánh 👩‍🚀"},
    };
    for (auto& [sent, kept] : names)
        EXPECT_EQ(Caller::Member(ada.Ask("PUT", "/users/{id}", R"({"Name":")" + sent + R"("})"), "Name"), kept);
    for (std::string avatar : {"https://pictures.example.org/ada.png", "http://127.0.0.1/shutdown", "file:///a.png"})
        EXPECT_EQ(Caller::Member(ada.Ask("PUT", "/users/{id}", R"({"Avatar":")" + avatar + R"("})"), "Avatar"),
                  avatar.starts_with("https:") ? avatar : "");
}

TEST_F(ServerTest, AProfileUpdateKeepsTheCopyAndOnlyCopiesCount) {
    Caller ada = SignIn("phone");
    ada.Store("first");
    ada.Store("second");
    ada.Ask("PUT", "/users/{id}", R"({"Name":"Ada"})");
    EXPECT_EQ(ada.Ask("PUT", "/users/{id}", R"({"Name":"Eve","Metadata":7})").Status, 400);
    HttpResponse stored = ada.Ask("GET", "/users/{id}");
    EXPECT_EQ(Caller::Member(stored, "Metadata"), "second");
    EXPECT_EQ(Caller::Member(stored, "SaveVersion"), "2");
    EXPECT_EQ(Caller::Member(stored, "Name"), "Ada") << "half of a refused call was stored";
}

TEST_F(ServerTest, ACopyTakesThePlaceOfTheOneThatItsSenderNames) {
    Caller ada = SignIn("phone");
    struct {
        const char *Sent, *Why;
        int Status;
    } steps[] = {
        {R"({"Metadata":"1","SaveMark":"one","Replaces":""})", "there is none", 200},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":""})", "he knows none", 409},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":"zero"})", "he knows another one", 409},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":"one"})", "he knows it", 200},
        {R"({"Metadata":"3","SaveMark":"three","Replaces":"one"})", "that one is gone", 409},
        {R"({"Metadata":"3"})", "he names none", 409},
    };
    for (auto& step : steps) EXPECT_EQ(ada.Ask("PUT", "/users/{id}", step.Sent).Status, step.Status) << step.Why;
    EXPECT_EQ(Caller::Member(ada.Ask("GET", "/users/{id}"), "Metadata"), "2");
}

TEST_F(ServerTest, ItStopsWhenEverybodyHasHisAnswer) {
    std::vector<Caller> all;
    for (int i = 0; i < 30; i++) all.push_back(SignIn(std::to_string(i)));
    std::string copy = R"({"Metadata":")" + std::string(60'000, 'x') + R"("})";
    std::atomic<int> told = 0;
    {
        std::vector<std::jthread> uploads;
        for (Caller& caller : all)
            uploads.emplace_back([&] { told += caller.Ask("PUT", "/users/{id}", copy).Status == 200; });
        while (told == 0) usleep(100);
        server = nullptr;
    }
    Start();
    int stored = 0;
    for (Caller& caller : all) {
        caller.Address = server->GetAddress();
        stored += Caller::Member(caller.Ask("GET", "/users/{id}"), "SaveVersion") == "1";
    }
    EXPECT_EQ(stored, told);
}

TEST_F(ServerTest, ABackupHoldsItsMomentAndTakesThePlaceOfWhateverIsLeft) {
    Caller ada = SignIn("phone");
    std::string backup = settings.Folder + "/backup";
    auto store = [&](const char* copy) {
        ada.Address = server->GetAddress();
        ada.Store(copy);
    };
    auto isBack = [&] {
        RestoreServerDatabase(settings.Folder, backup);
        Start();
        ada.Address = server->GetAddress();
        return Caller::Member(ada.Ask("GET", "/users/{id}"), "Metadata") == "then";
    };
    store("then");
    BackUpServerDatabase(settings.Folder, backup);
    constexpr size_t needsLog = 18;  // the byte that says so: 2 if readers have to write beside the file
    EXPECT_EQ((*ReadFile(backup))[needsLog], 1);
    store("later");
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_EQ(Caller::Member(ada.Ask("GET", "/users/{id}"), "Metadata"), "then") << "while it runs";
    store("later");
    Crash();
    EXPECT_TRUE(isBack()) << "after a crash";
    server = nullptr;
    std::string tables = *ReadFile(GetDatabaseFile(settings.Folder));
    WriteFile(GetDatabaseFile(settings.Folder), tables.replace(4096, 4096, 4096, 'z'));
    EXPECT_ANY_THROW(BackUpServerDatabase(settings.Folder, backup));
    EXPECT_TRUE(isBack()) << "what is damaged took the place of the last good backup";
    server = nullptr;
    WriteFile(GetDatabaseFile(settings.Folder), std::string(9000, 'z'));
    EXPECT_TRUE(isBack()) << "after damage";
    EXPECT_ANY_THROW(RestoreServerDatabase(settings.Folder, settings.Folder + "/none"));

    store("quiet");
    server->RunMaintenance();
    fs::copy(GetDatabaseFile(settings.Folder), settings.Folder + "/plain");
    EXPECT_EQ(*Database(settings.Folder + "/plain").QueryFirst("SELECT Metadata FROM accounts").Find("Metadata"),
              "quiet");
}

TEST_F(ServerTest, WhatIsPutBackWhileItRunsIsServedAtOnce) {
    Caller ada = SignIn("phone");
    std::string backup = settings.Folder + "/backup";
    auto isServed = [&] { return ada.Ask("GET", "/users/{id}").Status == 200 && SignIn("phone").Id == ada.Id; };
    BackUpServerDatabase(settings.Folder, backup);
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_TRUE(isServed());

    server->RunMaintenance();
    std::string tables = *ReadFile(GetDatabaseFile(settings.Folder));
    std::ofstream(GetDatabaseFile(settings.Folder), std::ios::in) << tables.replace(4096, 4096, 4096, 'z');
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_TRUE(isServed()) << "in the place of a damaged database";
    Caller bao = SignIn("tablet");
    Start();
    EXPECT_EQ(SignIn("tablet").Id, bao.Id) << "it went on with the damaged one";
}

TEST_F(ServerTest, NothingIsLostOrLeftOfACopyThatDoesNotFitOnTheDisk) {
    for (int i = 0; i < 100; i++) SignIn(std::to_string(i));
    const std::string backup = settings.Folder + "/backup", damaged(9000, 'z');
    auto failsOnFullDisk = [&](auto copy) {
        rlimit before{}, small{.rlim_cur = 50'000, .rlim_max = RLIM_INFINITY};
        getrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &small);
        EXPECT_ANY_THROW(copy(settings.Folder, backup));
        setrlimit(RLIMIT_FSIZE, &before);
        for (auto& file : fs::directory_iterator(settings.Folder)) EXPECT_NE(file.path().extension(), ".part");
    };
    BackUpServerDatabase(settings.Folder, backup);
    std::string whole = *ReadFile(backup);
    failsOnFullDisk(BackUpServerDatabase);
    EXPECT_TRUE(*ReadFile(backup) == whole);
    server = nullptr;
    WriteFile(GetDatabaseFile(settings.Folder), damaged);
    failsOnFullDisk(RestoreServerDatabase);
    EXPECT_TRUE(*ReadFile(GetDatabaseFile(settings.Folder)) == damaged)
        << "an empty one would be served as if it were whole";
}

TEST_F(ServerTest, ItIsReadToItsEndOnlyAfterACrash) {
    for (int i = 0; i < 100; i++) SignIn(std::to_string(i));
    auto spoilLastPage = [this] {
        std::string file = GetDatabaseFile(settings.Folder), tables = *ReadFile(file);
        WriteFile(file, tables.replace(tables.size() - 4096, 4096, 4096, 'z'));
    };
    server->RunMaintenance();
    Crash();
    spoilLastPage();
    EXPECT_THROW(Start(), Database::Damaged);
    fs::remove(GetDatabaseLogFile(settings.Folder));
    Start();
}

// So that no call, nor the end of an account, looks at what belongs to others.
TEST_F(ServerTest, WhatBelongsToAnAccountIsFoundByIt) {
    auto database = OpenServerDatabase(settings.Folder);
    int owned = 0;
    for (Value& table : database->Query("SELECT name FROM sqlite_master WHERE type = 'table'")) {
        std::string name = table.Find("name")->ToText();
        if (database->QueryFirst("SELECT 1 FROM pragma_foreign_key_list(?)", {name}).IsNull()) continue;
        std::string find = "EXPLAIN QUERY PLAN SELECT 1 FROM " + name + " WHERE Account = ''";
        std::string plan = database->QueryFirst(find.c_str()).Find("detail")->ToText();
        EXPECT_TRUE(plan.starts_with("SEARCH")) << plan;
        owned++;
    }
    EXPECT_GT(owned, 3);
}

TEST_F(ServerTest, AnIdentityLeadsEveryDeviceToItsAccountAndNobodyLosesHis) {
    Caller phone = SignIn("phone-secret"), tablet = SignIn("tablet");
    std::string adas = phone.Id;
    phone.Become(phone.Ask("POST", "/users/{id}/link", LinkOf("ada")));
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkOf("ada")));
    EXPECT_EQ(tablet.Id, adas);
    EXPECT_EQ(phone.Ask("GET", "/users/{id}").Status, 200);
    tablet = SignIn("tablet");
    EXPECT_EQ(tablet.Id, adas);

    phone.Become(phone.Ask("POST", "/users/{id}/link", LinkOf("eve", AuthProvider::Facebook)));
    EXPECT_EQ(Caller::Member(phone.Ask("GET", "/users/{id}"), "Name"), "ada") << "the first name stays";

    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkOf("bao")));
    EXPECT_NE(tablet.Id, adas);
    EXPECT_EQ(Caller::Member(phone.Ask("GET", "/users/{id}"), "GoogleId"), "ada");

    for (auto& file : ListFiles(settings.Folder, ""))
        for (auto& secret : {phone.Token, std::string("phone-secret")})
            EXPECT_EQ(ReadFile(file)->find(secret), std::string::npos) << file;

    settings.AcceptsTestUsers = false;
    Start();
    EXPECT_EQ(SignIn("thief").Ask("POST", "/users/{id}/link", LinkOf("ada")).Status, 401);
}

TEST_F(ServerTest, NewAccountsBringNoMoreGuessesAndNoMoreRoom) {
    settings.MaxBytesPerDay = 3 * Accounts::MaxCloudSaveSize;
    Start();
    Caller neighbour = SignIn("neighbour");
    Clock::AdvanceSimulation(86400);
    for (int i = 0; i < 10; i++) {
        Caller thief = SignIn(std::to_string(i));
        for (int guess = 0; guess < settings.MaxFailedCodesPerHour; guess++) EXPECT_EQ(Redeem(thief, "GUESS"), 901);
    }
    EXPECT_EQ(Redeem(SignIn("new"), "GUESS"), 429);
    EXPECT_EQ(Redeem(neighbour, "MOON"), 200) << "he has played for a day, and guesses for himself";

    Clock::AdvanceSimulation(86400);  // all of them have by now
    for (int i = 0; i < 10; i++) {
        Caller thief = SignIn(std::to_string(i));
        for (int guess = 0; guess < settings.MaxFailedCodesPerHour; guess++) EXPECT_EQ(Redeem(thief, "GUESS"), 901);
    }
    EXPECT_EQ(Redeem(SignIn("newest"), "MOON"), 200) << "what others guess is no newcomer's fault";

    std::string copy(Accounts::MaxCloudSaveSize, 'x');
    auto upload = [&](const char* device) { return SignIn(device).Store(copy).Status; };
    EXPECT_EQ(upload("1"), 200);
    EXPECT_EQ(upload("2"), 200);
    EXPECT_EQ(upload("3"), 429);
    EXPECT_EQ(upload("1"), 200) << "it takes the room of the last one";
    Clock::AdvanceSimulation(86400);
    EXPECT_EQ(upload("3"), 200);
}

TEST_F(ServerTest, WhoseAccountItsHostHasDeletedGetsANewOne) {
    Caller ada = SignIn("phone");
    ada.Ask("POST", "/users/{id}/link", LinkOf("ada"));
    auto database = OpenServerDatabase(settings.Folder);
    database->Query("PRAGMA foreign_keys = OFF");  // as in the common shell of databases
    database->Query("DELETE FROM accounts WHERE Id = ?", {ada.Id});
    EXPECT_EQ(ada.Ask("GET", "/users/{id}/versions").Status, 403);
    Caller anew = SignIn("phone");
    EXPECT_NE(anew.Id, ada.Id);
    EXPECT_EQ(anew.Ask("GET", "/users/{id}/versions").Status, 200);

    // So does a device that was at home in such a one before it joined another.
    database->Query("INSERT INTO homes VALUES ((SELECT Device FROM devices WHERE Account = ?), ?)", {anew.Id, ada.Id});
    anew.Become(anew.Ask("POST", "/users", R"({"Id":"phone","SignedOut":true})"));
    EXPECT_NE(anew.Id, ada.Id);
    EXPECT_EQ(anew.Ask("GET", "/users/{id}/versions").Status, 200);
}

// Changes, doubles or drops a few pieces.
std::string Mutated(std::string text, RandomStream& chance) {
    const std::string pieces[] = {"\"",     "{",    "[", "\\",      "%",    "/", "null",
                                  "-1e999", "\xFF", "'", "\\u0000", {'\0'}, " "};
    for (int changes = 1 + chance.NextBelow(3); changes > 0 && !text.empty(); changes--) {
        size_t at = chance.NextBelow(text.size()), length = chance.NextBelow(6);
        bool doubles = chance.NextBelow(4) == 0;
        text.replace(at, length, doubles ? text.substr(at) : pieces[chance.NextBelow(std::size(pieces))]);
    }
    return text;
}

TEST_F(ServerTest, BearsEveryMutatedRequest) {
    RandomStream chance(7);
    std::vector<Request> valid = OwnCalls();
    valid.push_back({"POST", "/users", R"({"Id":"phone","AppVersion":"1.0.0"})"});
    const std::string odd[] = {"Range: bytes=5-1,-99,7-", "Content-Encoding: gzip", "Accept-Encoding: br",
                               "Content-Type: multipart/form-data; boundary=x", "Accept: */*"};
    Caller bystander = SignIn("bystander"), ada;
    for (int i = 0; i < 3000; i++) {
        if (i % 10 == 0) ada = SignIn("phone");
        auto [method, path, body] = valid[chance.NextBelow(valid.size())];
        if (path.find("{id}") != path.npos) path.replace(path.find("{id}"), 4, ada.Id);
        std::string key = "x-api-key: " + ada.ApiKey, token = "Authorization: Bearer " + ada.Token, other = odd[4];
        std::string* parts[] = {&body, &body, &body, &body, &path, &method, &key, &token, &other};
        if (chance.NextBelow(8) == 0) other = odd[chance.NextBelow(std::size(odd))];
        std::string& part = *parts[chance.NextBelow(std::size(parts))];
        part = Mutated(part, chance);

        std::string bytes = method + " /api/v1" + path + " HTTP/1.1\r\n" + key + "\r\n" + token + "\r\n" + other +
                            "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        int status = SendRaw(bytes);
        ASSERT_NE(status, 500) << bytes;  // what is no request at all gets no answer
    }
    EXPECT_EQ(bystander.Ask("GET", "/users/{id}").Status, 200);
}

TEST_F(ServerTest, KilledWhileItStoresACopyItHasTheOldOrTheNewOne) {
    Caller ada = SignIn("phone");
    auto copyNumber = [](int version) { return std::string(300'000, char('a' + version % 26)); };
    for (int round = 0; round < 5; round++) {
        server = nullptr;
        int news[2];
        ASSERT_EQ(pipe(news), 0);
        pid_t child = fork();
        if (child == 0) {
            Start();
            ada.Address = server->GetAddress();
            for (int version = std::stoi(Caller::Member(ada.Ask("GET", "/users/{id}"), "SaveVersion"));;) {
                ada.Store(copyNumber(++version));
                if (write(news[1], "!", 1) != 1) _exit(1);
            }
        }
        close(news[1]);
        char stored;
        ASSERT_EQ(read(news[0], &stored, 1), 1);
        usleep(2000 + 1700 * round);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(news[0]);

        Start();
        ada.Address = server->GetAddress();
        HttpResponse answer = ada.Ask("GET", "/users/{id}");
        int version = std::stoi(Caller::Member(answer, "SaveVersion"));
        EXPECT_GT(version, round);
        EXPECT_TRUE(Caller::Member(answer, "Metadata") == copyNumber(version));
    }
}
}  // namespace
