/*
 * Runs a real server per test and checks its statuses and stored data, through ApiClient for
 * normal calls and over raw sockets for broken, unfinished or slow ones. A test that needs other
 * settings changes `settings` and calls Start again, which stops the old server before it opens
 * the same folder with a new one. A client keeps the address it signed in with, so tests that
 * reuse a client after a restart copy the new address into it. Limits per day use the simulated
 * clock, while timeouts are measured in real time. Tests of damage and crashes edit the database
 * files directly, mostly while no server has them open.
 */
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
#include "tests/server/ServerFixture.h"

namespace {
namespace fs = std::filesystem;
constexpr int MaxWaitTime = 30;  // seconds until a response must arrive, even on a busy machine

// Needed because the constructor of std::string repeats only a single character. A count of zero
// or less gives an empty string.
std::string Repeat(const std::string& text, int count) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
}

// The path may contain the placeholder {id}. A request without a body of its own sends an empty
// JSON object.
struct Request {
    std::string Method, Path, Body = "{}";
};
// Returns a request for each call whose path contains an account's ID. The last request deletes the account.
std::vector<Request> GetAccountRequests() {
    // The order matters to a caller that expects each request to succeed: the provider is linked
    // before it is unlinked, and the code MOON is previewed before it is redeemed.
    return {{"POST", "/users/{id}/link", MakeLinkBody("ada")},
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

// Adds raw connections, for bytes that are not a complete and valid request, and a simulated
// crash. The caller of OpenConnection owns the socket and must close it or pass it to
// GetSecondsUntilClosed, which closes it.
class ServerTest : public ServerFixture {
protected:
    // Opens a connection and sends `bytes`. Returns the socket.
    int OpenConnection(const std::string& bytes, const char* from = "127.0.0.1") {
        std::string address = server->GetAddress();
        sockaddr_in serverAddress{.sin_family = AF_INET,
                                  .sin_port = htons(std::stoi(address.substr(address.rfind(':') + 1)))};
        serverAddress.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        sockaddr_in clientAddress{.sin_family = AF_INET};
        inet_pton(AF_INET, from, &clientAddress.sin_addr);
        int connection = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(bind(connection, reinterpret_cast<sockaddr*>(&clientAddress), sizeof clientAddress), 0);
        EXPECT_EQ(connect(connection, reinterpret_cast<sockaddr*>(&serverAddress), sizeof serverAddress), 0);
        // Without MSG_NOSIGNAL, sending to a connection that the server has already closed would
        // raise SIGPIPE and end the test process.
        send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        return connection;
    }
    // Sends `bytes`, and returns the response's status, or 0 if there is no response.
    int SendRaw(const std::string& bytes) {
        int connection = OpenConnection(bytes);
        // Room for 15 bytes and a final zero. The response "HTTP/1.1 404 Not Found" is read up to
        // "HTTP/1.1 404 No", and parsing starts after the 8 characters of the version, which gives
        // 404. If nothing arrives, the buffer stays zero and the result is 0.
        char response[16] = {};
        recv(connection, response, sizeof response - 1, MSG_WAITALL);
        close(connection);
        return std::atoi(response + std::strlen("HTTP/1.1"));
    }
    // Sends `bytes` repeatedly until the server closes the connection. Returns how many seconds this took.
    double GetSecondsUntilClosed(int connection, const std::string& bytes) {
        using Steady = std::chrono::steady_clock;
        auto begin = Steady::now();
        auto getElapsedTime = [&] { return std::chrono::duration<double>(Steady::now() - begin).count(); };
        pollfd end{.fd = connection, .events = POLLIN};
        // A closed connection becomes readable, and so does one with a response, so either ends
        // the loop. Until then each poll waits 50 ms, which also sets the pace of sending: about
        // 20 pieces per second. With empty `bytes` nothing is sent and the connection stays
        // silent.
        while (getElapsedTime() < MaxWaitTime && poll(&end, 1, 50) == 0)
            send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        close(connection);
        return getElapsedTime();
    }
    // Simulates a crash, which leaves the database's log file next to the database.
    void Crash() {
        // The copies must be made while the server runs, because SQLite merges the log into the
        // database and deletes it when the last connection closes. Putting them back after the
        // stop restores the state of an interrupted process. No server runs afterwards, so the
        // caller must start one.
        std::string file = GetDatabasePath(settings.Folder), aside = settings.Folder + "/aside";
        fs::copy(file, aside);
        fs::copy(file + "-wal", aside + "-wal");
        server = nullptr;
        fs::rename(aside, file);
        fs::rename(aside + "-wal", file + "-wal");
    }
};

TEST_F(ServerTest, ReportsThePathOfADamagedDatabase) {
    server = nullptr;
    WriteFile(GetDatabasePath(settings.Folder), "This is not a database, but it is long enough to look like one.");
    try {
        // If the constructor throws, `server` stays null, because Start clears it first.
        Start();
        ADD_FAILURE() << "the server started with a damaged database";
    } catch (const Database::DamagedFileError& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with(GetDatabasePath(settings.Folder))) << error.what();
    }
}

TEST_F(ServerTest, AllowsAccessOnlyToTheOwnerWithAnApiKey) {
    // The thief has a valid token, but of another account. The other two copies keep the right
    // account and lack either the token or the right API key.
    ApiClient ada = SignIn("phone"), thief = SignIn("other"), withoutToken = ada, withWrongKey = ada;
    thief.Id = ada.Id;
    withoutToken.Token = "";
    withWrongKey.ApiKey = "0";
    // The refused requests come before the owner's request with the same content. If one of them
    // took effect, such as the deletion, the owner's request would no longer return 200.
    for (auto& [method, path, body] : GetAccountRequests()) {
        SCOPED_TRACE(method + " " + path);
        EXPECT_EQ(thief.Send(method, path, body).Status, 403);
        EXPECT_EQ(withoutToken.Send(method, path, body).Status, 403);
        EXPECT_EQ(withWrongKey.Send(method, path, body).Status, 401);
        HttpResponse response = ada.Send(method, path, body);
        EXPECT_EQ(response.Status, 200);
        // Linking can lead to another account, so the client continues with the one in the
        // response.
        if (path.ends_with("/link")) ada.UseAccount(response);
    }
    EXPECT_EQ(ada.Send("GET", "/users/{id}").Status, 403) << "the account was deleted";
    // Signing in with the same device after the deletion creates a new account and does not revive
    // the old one.
    EXPECT_NE(SignIn("phone").Id, ada.Id);
}

TEST_F(ServerTest, RejectsInvalidRequests) {
    ApiClient ada = SignIn("phone");
    // One byte above the limit. LimitsApplyAcrossNewAccounts uploads exactly the limit with
    // success, so the two tests enclose the boundary.
    std::string huge = R"({"Metadata":")" + std::string(Accounts::MaxCloudSaveSize + 1, 'x') + R"("})";
    // The long run of opening brackets tests deep nesting in the parser. The array of about two
    // million characters is valid JSON, but not an object, so it gets 400. The code with a quote
    // must be treated as plain text and get 901, the same status as an unknown code such as GUESS.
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
        {{"PUT", "/users/{id}", "[0" + Repeat(",0", 1'000'000) + "]"}, 400},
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
        EXPECT_EQ(ada.Send(request.Method, request.Path, request.Body).Status, status)
            << request.Method << " " << request.Path.substr(0, 40) << " " << request.Body.substr(0, 60);
    // A version of 0 shows that none of the rejected updates was stored as a cloud save.
    EXPECT_EQ(ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "SaveVersion"), "0");
}

TEST_F(ServerTest, LimitsTheSizeOfHeaders) {
    // Each header line has 13 bytes, so 10'000 lines make 130'000 bytes and 100 lines make 1300.
    // The small request returns 200 without an API key, which shows that the size alone causes the
    // 431.
    auto sendWithHeaders = [&](int headers) {
        std::string request = "GET /api/user-tier/get HTTP/1.1\r\n";
        for (int i = 0; i < headers; i++) request += "Name: value\r\n";
        return SendRaw(request + "\r\n");
    };
    EXPECT_EQ(sendWithHeaders(10'000), 431);
    EXPECT_EQ(SendRaw("GET /" + std::string(100'000, 'a') + " HTTP/1.1\r\n\r\n"), 414);
    EXPECT_EQ(sendWithHeaders(100), 200);
}

TEST_F(ServerTest, SlowClientsDoNotBlockOthers) {
    ApiClient ada = SignIn("phone");
    std::vector<int> slowConnections;
    // Each connection sends only the first letter of a method and then waits. The fixture's
    // timeouts of 600 seconds are far longer than MaxWaitTime, so the server can't pass this test
    // by timing out the slow clients.
    for (int i = 0; i < 100; i++) slowConnections.push_back(OpenConnection("G"));
    auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(ada.Send("GET", "/users/{id}").Status, 200);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(MaxWaitTime));
    for (int connection : slowConnections) close(connection);
}

TEST_F(ServerTest, ClosesIdleAndSlowConnections) {
    settings.IdleTimeout = 1;
    settings.TransferTimeout = 3;
    Start();
    // Nothing follows the first bytes, so the idle timeout of 1 second applies. The lower bound
    // shows that the server waits at all before it closes the connection.
    double silent = GetSecondsUntilClosed(OpenConnection("GET /"), "");
    EXPECT_TRUE(silent > .5 && silent < MaxWaitTime) << silent;
    // The last header line is left open, so that each use below can end it and then add its own
    // headers.
    std::string head = "POST /api/v1/users HTTP/1.1\r\nHost: a\r\nx-api-key: " + settings.ApiKey;
    // One byte about every 50 ms keeps the connection from being idle, and a body of 9000 bytes
    // would take some 450 seconds at this pace. Only the transfer timeout of 3 seconds can end it
    // in time.
    double slow = GetSecondsUntilClosed(OpenConnection(head + "\r\nContent-Length: 9000\r\n\r\n"), "x");
    EXPECT_TRUE(slow > 2.5 && slow < MaxWaitTime) << slow;
    // No empty line ever ends the headers, so the transfer timeout must cover the headers as well
    // as the body.
    double endless = GetSecondsUntilClosed(OpenConnection(head + "\r\n"), "a: b\r\n");
    EXPECT_TRUE(endless > 2.5 && endless < MaxWaitTime) << endless;
}

TEST_F(ServerTest, RejectsRequestsWithoutKeyBeforeReadingTheBody) {
    // The announced body is never sent. A server that waited for it would not answer until a
    // timeout, so the 401 must follow from the headers alone.
    EXPECT_EQ(SendRaw("POST /api/v1/users HTTP/1.1\r\nHost: a\r\nContent-Length: 12000000\r\n\r\n"), 401);
    ApiClient ada = SignIn("phone");
    ada.Token = "old";
    // The body has the largest accepted size, so the client must receive the 403 even though it
    // has much to send.
    std::string copy = R"({"Metadata":")" + std::string(Accounts::MaxCloudSaveSize, 'x') + R"("})";
    EXPECT_EQ(ada.Send("PUT", "/users/{id}", copy).Status, 403) << "the game must learn that its token is outdated";
}

TEST_F(ServerTest, LargeRequestsDoNotBlockOthers) {
    // This is 3'145'728 bytes, just enough for one of the unfinished requests below, which
    // announce 3'000'000 bytes each. The 60 connections really send 3'600'000 bytes together, more
    // than the limit.
    settings.MaxTransferMemory = 3 << 20;
    Start();
    ApiClient ada = SignIn("phone");
    std::string head = "PUT /api/v1/users/" + ada.Id + " HTTP/1.1\r\nHost: a\r\nx-api-key: " + ada.ApiKey +
                       "\r\nAuthorization: Bearer " + ada.Token + "\r\nContent-Length: 3000000\r\n\r\n";
    auto upload = [&](size_t size) {
        return ada.Send("PUT", "/users/{id}", R"({"Metadata":")" + std::string(size, 'x') + R"("})").Status;
    };
    std::vector<pollfd> unfinished;
    for (int i = 0; i < 60; i++)
        unfinished.push_back({.fd = OpenConnection(head + std::string(60'000, 'x'), "127.0.0.2"), .events = POLLIN});
    EXPECT_EQ(upload(50'000), 200);
    // The result is the number of connections that were closed or got a response. It is 0 only if
    // none did within MaxWaitTime.
    EXPECT_GT(poll(unfinished.data(), unfinished.size(), MaxWaitTime * 1000), 0) << "the server closed no connection";
    for (auto& connection : unfinished) close(connection.fd);
}

TEST_F(ServerTest, RemovesUnsafeTextFromNamesAndPictures) {
    ApiClient ada = SignIn("phone");
    // The doubled backslashes send JSON escapes, which the server decodes. Line breaks and tabs
    // collapse into one space, outer spaces disappear, and so do characters that reverse the text
    // or have no width. The joiner inside the last emoji must stay, or the emoji would fall apart
    // into two. Names are cut to 32 characters.
    const std::pair<std::string, std::string> names[] = {
        {"Ada", "Ada"},         {"  Ada\\n\\r\\tB.\\u0007 ", "Ada B."},        {"\\u202eadA\\u200b", "adA"},
        {"\\u2028\\u00a0", ""}, {std::string(256, 'W'), std::string(32, 'W')}, {"Ánh 👩‍🚀", "Ánh 👩‍🚀"},
    };
    for (auto& [sent, stored] : names)
        EXPECT_EQ(ApiClient::GetMember(ada.Send("PUT", "/users/{id}", R"({"Name":")" + sent + R"("})"), "Name"),
                  stored);
    // An address that does not use https is stored as an empty text.
    for (std::string avatar : {"https://pictures.example.org/ada.png", "http://127.0.0.1/shutdown", "file:///a.png"})
        EXPECT_EQ(ApiClient::GetMember(ada.Send("PUT", "/users/{id}", R"({"Avatar":")" + avatar + R"("})"), "Avatar"),
                  avatar.starts_with("https:") ? avatar : "");
}

TEST_F(ServerTest, ProfileUpdatesDoNotChangeTheCloudSave) {
    ApiClient ada = SignIn("phone");
    ada.UploadSave("first");
    ada.UploadSave("second");
    ada.Send("PUT", "/users/{id}", R"({"Name":"Ada"})");
    // The name is valid but the cloud save is not text. The request must fail as a whole, so the
    // name must not be stored either.
    EXPECT_EQ(ada.Send("PUT", "/users/{id}", R"({"Name":"Eve","Metadata":7})").Status, 400);
    HttpResponse stored = ada.Send("GET", "/users/{id}");
    EXPECT_EQ(ApiClient::GetMember(stored, "Metadata"), "second");
    EXPECT_EQ(ApiClient::GetMember(stored, "SaveVersion"), "2");
    EXPECT_EQ(ApiClient::GetMember(stored, "Name"), "Ada") << "part of a rejected request was stored";
}

TEST_F(ServerTest, ReplacesOnlyTheCloudSaveThatTheRequestNames) {
    ApiClient ada = SignIn("phone");
    // The steps build on each other. Step 1 stores the mark "one", and step 4 names it and stores
    // "two". Step 5 still names "one" and is refused, as a device with an outdated copy would be.
    // Only steps 1 and 4 change anything, so the final content is "2".
    struct {
        const char *Sent, *Reason;
        int Status;
    } steps[] = {
        {R"({"Metadata":"1","SaveMark":"one","Replaces":""})", "there is no cloud save", 200},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":""})", "the request names no cloud save", 409},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":"zero"})", "the request names another cloud save", 409},
        {R"({"Metadata":"2","SaveMark":"two","Replaces":"one"})", "the request names the current cloud save", 200},
        {R"({"Metadata":"3","SaveMark":"three","Replaces":"one"})", "the named cloud save was replaced", 409},
        {R"({"Metadata":"3"})", "the request has no Replaces member", 409},
    };
    for (auto& step : steps) EXPECT_EQ(ada.Send("PUT", "/users/{id}", step.Sent).Status, step.Status) << step.Reason;
    EXPECT_EQ(ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "Metadata"), "2");
}

TEST_F(ServerTest, StopsAfterAllResponsesAreSent) {
    std::vector<ApiClient> all;
    for (int i = 0; i < 30; i++) all.push_back(SignIn(std::to_string(i)));
    std::string copy = R"({"Metadata":")" + std::string(60'000, 'x') + R"("})";
    std::atomic<int> confirmedCount = 0;
    {
        // The threads are joined at the end of this block, after the server has stopped, so the
        // count is final when it is compared.
        std::vector<std::jthread> uploads;
        for (ApiClient& caller : all)
            uploads.emplace_back([&] { confirmedCount += caller.Send("PUT", "/users/{id}", copy).Status == 200; });
        while (confirmedCount == 0) usleep(100);
        // At least one upload is confirmed by now, while others can still be under way. The stop
        // must finish or refuse those.
        server = nullptr;
    }
    Start();
    int stored = 0;
    for (ApiClient& caller : all) {
        caller.Address = server->GetAddress();
        stored += ApiClient::GetMember(caller.Send("GET", "/users/{id}"), "SaveVersion") == "1";
    }
    // Fewer stored copies would mean that a confirmed upload was lost. More would mean that an
    // upload was stored but its client never got the confirmation.
    EXPECT_EQ(stored, confirmedCount);
}

TEST_F(ServerTest, RestoresABackupWhileTheServerRunsAndAfterCrashesAndDamage) {
    ApiClient ada = SignIn("phone");
    std::string backup = settings.Folder + "/backup";
    auto store = [&](const char* copy) {
        ada.Address = server->GetAddress();
        ada.UploadSave(copy);
    };
    // Start replaces a running server, so this works whether or not one is running.
    auto isRestored = [&] {
        RestoreServerDatabase(settings.Folder, backup);
        Start();
        ada.Address = server->GetAddress();
        return ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "Metadata") == "then";
    };
    store("then");
    BackUpServerDatabase(settings.Folder, backup);
    // Offset of the byte in the database file that defines the log mode. The value 2 means that SQLite needs a separate
    // log file, even for reading. A backup must have the value 1.
    constexpr size_t logModeOffset = 18;
    EXPECT_EQ((*ReadFile(backup))[logModeOffset], 1);
    // The content now differs from the backup, so reading "then" again proves that the restore
    // took effect.
    store("later");
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_EQ(ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "Metadata"), "then")
        << "while the server is running";
    store("later");
    // The log left by the crash belongs to the newer database. If the restore kept it, SQLite
    // could apply its changes to the restored file.
    Crash();
    EXPECT_TRUE(isRestored()) << "after a crash";
    server = nullptr;
    std::string tables = *ReadFile(GetDatabasePath(settings.Folder));
    // Overwrites the second 4096 bytes and keeps the file's size and header, so the file still
    // looks like a database at first sight.
    WriteFile(GetDatabasePath(settings.Folder), tables.replace(4096, 4096, 4096, 'z'));
    EXPECT_ANY_THROW(BackUpServerDatabase(settings.Folder, backup));
    EXPECT_TRUE(isRestored()) << "a damaged database must not replace the last valid backup";
    server = nullptr;
    WriteFile(GetDatabasePath(settings.Folder), std::string(9000, 'z'));
    EXPECT_TRUE(isRestored()) << "after damage";
    EXPECT_ANY_THROW(RestoreServerDatabase(settings.Folder, settings.Folder + "/none"));

    store("quiet");
    // Maintenance must move the log's content into the database file. The copy below is made
    // without the log and has to contain the last upload anyway.
    server->RunMaintenance();
    fs::copy(GetDatabasePath(settings.Folder), settings.Folder + "/plain");
    EXPECT_EQ(*Database(settings.Folder + "/plain").QueryFirst("SELECT Metadata FROM accounts").FindMember("Metadata"),
              "quiet");
}

TEST_F(ServerTest, ServesARestoredBackupWithoutARestart) {
    ApiClient ada = SignIn("phone");
    std::string backup = settings.Folder + "/backup";
    // Checks both the token from before the restore and a new sign-in of the device. The address
    // is not updated, because the server was not restarted.
    auto isServed = [&] { return ada.Send("GET", "/users/{id}").Status == 200 && SignIn("phone").Id == ada.Id; };
    BackUpServerDatabase(settings.Folder, backup);
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_TRUE(isServed());

    server->RunMaintenance();
    std::string tables = *ReadFile(GetDatabasePath(settings.Folder));
    // The flag std::ios::in keeps the file from being emptied on opening. The bytes are
    // overwritten in place, in the same file that the running server has open.
    std::ofstream(GetDatabasePath(settings.Folder), std::ios::in) << tables.replace(4096, 4096, 4096, 'z');
    RestoreServerDatabase(settings.Folder, backup);
    EXPECT_TRUE(isServed()) << "after damage while the server is running";
    // This account is created after the restore. It survives the restart only if the server wrote
    // it to the restored database.
    ApiClient bao = SignIn("tablet");
    Start();
    EXPECT_EQ(SignIn("tablet").Id, bao.Id) << "the server continued to use the damaged database";
}

TEST_F(ServerTest, KeepsAllFilesIfTheDiskIsFull) {
    // The accounts make the database larger than the limit of 50'000 bytes below, so that copying
    // it must fail.
    for (int i = 0; i < 100; i++) SignIn(std::to_string(i));
    const std::string backup = settings.Folder + "/backup", damaged(9000, 'z');
    auto failsOnFullDisk = [&](auto copy) {
        // Limits the size of files that this process writes, which makes writes fail as on a full
        // disk. The signal must be ignored, because by default it ends the process. The hard limit
        // stays unlimited, so that the soft limit can be raised again afterwards.
        rlimit before{}, small{.rlim_cur = 50'000, .rlim_max = RLIM_INFINITY};
        getrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &small);
        EXPECT_ANY_THROW(copy(settings.Folder, backup));
        setrlimit(RLIMIT_FSIZE, &before);
        // A failed copy must not leave a partial file behind.
        for (auto& file : fs::directory_iterator(settings.Folder)) EXPECT_NE(file.path().extension(), ".part");
    };
    BackUpServerDatabase(settings.Folder, backup);
    std::string whole = *ReadFile(backup);
    failsOnFullDisk(BackUpServerDatabase);
    // Compared with EXPECT_TRUE, so that a failure does not print both files.
    EXPECT_TRUE(*ReadFile(backup) == whole);
    server = nullptr;
    WriteFile(GetDatabasePath(settings.Folder), damaged);
    failsOnFullDisk(RestoreServerDatabase);
    EXPECT_TRUE(*ReadFile(GetDatabasePath(settings.Folder)) == damaged) << "an empty database would look valid";
}

TEST_F(ServerTest, ChecksTheWholeDatabaseOnlyAfterACrash) {
    for (int i = 0; i < 100; i++) SignIn(std::to_string(i));
    // Keeps the file's size and changes only its end, so the damage shows only if the whole file
    // is read.
    auto damageLastPage = [this] {
        std::string file = GetDatabasePath(settings.Folder), tables = *ReadFile(file);
        WriteFile(file, tables.replace(tables.size() - 4096, 4096, 4096, 'z'));
    };
    // Moves the data from the log into the database file, so that the damage hits current data.
    server->RunMaintenance();
    Crash();
    damageLastPage();
    EXPECT_THROW(Start(), Database::DamagedFileError);
    // Without a log, the database looks as if the server had stopped normally. Start then accepts
    // the same damaged file, because it skips the full check.
    fs::remove(GetDatabaseLogPath(settings.Folder));
    Start();
}

// Without an index, many calls would have to search the rows of all accounts.
TEST_F(ServerTest, FindsDataOfAnAccountWithAnIndex) {
    auto database = OpenServerDatabase(settings.Folder);
    int owned = 0;
    for (Value& table : database->Query("SELECT name FROM sqlite_master WHERE type = 'table'")) {
        std::string name = table.FindMember("name")->ToText();
        // Tables without a foreign key are skipped, as they do not belong to an account.
        if (database->QueryFirst("SELECT 1 FROM pragma_foreign_key_list(?)", {name}).IsNull()) continue;
        // A table name can't be a query parameter, so it is part of the text. SQLite only explains
        // the query here: the plan starts with SEARCH if an index is used, and with SCAN if rows
        // are read one after another.
        std::string find = "EXPLAIN QUERY PLAN SELECT 1 FROM " + name + " WHERE Account = ''";
        std::string plan = database->QueryFirst(find.c_str()).FindMember("detail")->ToText();
        EXPECT_TRUE(plan.starts_with("SEARCH")) << plan;
        owned++;
    }
    // Guards against a loop that skips the tables and so checks nothing.
    EXPECT_GT(owned, 3);
}

TEST_F(ServerTest, LinksDevicesToTheAccountOfTheirIdentity) {
    ApiClient phone = SignIn("phone-secret"), tablet = SignIn("tablet");
    std::string adaId = phone.Id;
    phone.UseAccount(phone.Send("POST", "/users/{id}/link", MakeLinkBody("ada")));
    // The identity already belongs to the phone's account, so the tablet moves there, and signing
    // in again later must lead to the same account.
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", MakeLinkBody("ada")));
    EXPECT_EQ(tablet.Id, adaId);
    EXPECT_EQ(phone.Send("GET", "/users/{id}").Status, 200);
    tablet = SignIn("tablet");
    EXPECT_EQ(tablet.Id, adaId);

    phone.UseAccount(phone.Send("POST", "/users/{id}/link", MakeLinkBody("eve", AuthProvider::Facebook)));
    EXPECT_EQ(ApiClient::GetMember(phone.Send("GET", "/users/{id}"), "Name"), "ada")
        << "the name of the first identity stays";

    // The account already has a Google identity. Linking another one must move the tablet to a
    // different account and leave the identity of the old one unchanged.
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", MakeLinkBody("bao")));
    EXPECT_NE(tablet.Id, adaId);
    EXPECT_EQ(ApiClient::GetMember(phone.Send("GET", "/users/{id}"), "GoogleId"), "ada");

    // The server is still running, so this also searches the database's log. Neither the token nor
    // the device's secret may be stored as plain text.
    for (auto& file : ListFiles(settings.Folder, ""))
        for (auto& secret : {phone.Token, std::string("phone-secret")})
            EXPECT_EQ(ReadFile(file)->find(secret), std::string::npos) << file;

    settings.AcceptsTestUsers = false;
    Start();
    EXPECT_EQ(SignIn("thief").Send("POST", "/users/{id}/link", MakeLinkBody("ada")).Status, 401);
}

TEST_F(ServerTest, LimitsApplyAcrossNewAccounts) {
    settings.MaxBytesPerDay = 3 * Accounts::MaxCloudSaveSize;
    Start();
    ApiClient neighbour = SignIn("neighbour");
    // Makes the neighbour's account a day old, so that it no longer counts as new.
    Clock::AdvanceSimulatedClocks(86400);
    for (int i = 0; i < 10; i++) {
        ApiClient thief = SignIn(std::to_string(i));
        for (int guess = 0; guess < settings.MaxFailedCodesPerHour; guess++) EXPECT_EQ(Redeem(thief, "GUESS"), 901);
    }
    // The ten new accounts have used up a limit that new accounts share, so the first guess of
    // another new account is already refused.
    EXPECT_EQ(Redeem(SignIn("new"), "GUESS"), 429);
    EXPECT_EQ(Redeem(neighbour, "MOON"), 200) << "older accounts have their own limit";

    Clock::AdvanceSimulatedClocks(86400);  // all accounts are now at least a day old
    // The same device names return the same ten accounts. Being older, they now fail under their
    // own limits and leave the shared one to new players.
    for (int i = 0; i < 10; i++) {
        ApiClient thief = SignIn(std::to_string(i));
        for (int guess = 0; guess < settings.MaxFailedCodesPerHour; guess++) EXPECT_EQ(Redeem(thief, "GUESS"), 901);
    }
    EXPECT_EQ(Redeem(SignIn("newest"), "MOON"), 200) << "the limit must not block new players later";

    std::string copy(Accounts::MaxCloudSaveSize, 'x');
    auto upload = [&](const char* device) { return SignIn(device).UploadSave(copy).Status; };
    // The daily limit counts the uploads of different accounts together: the third account is
    // refused today and accepted a day later.
    EXPECT_EQ(upload("1"), 200);
    EXPECT_EQ(upload("2"), 200);
    EXPECT_EQ(upload("3"), 429);
    EXPECT_EQ(upload("1"), 200) << "the cloud save replaces the previous one";
    Clock::AdvanceSimulatedClocks(86400);
    EXPECT_EQ(upload("3"), 200);
}

TEST_F(ServerTest, CreatesANewAccountIfTheOldOneWasDeleted) {
    ApiClient ada = SignIn("phone");
    ada.Send("POST", "/users/{id}/link", MakeLinkBody("ada"));
    auto database = OpenServerDatabase(settings.Folder);
    database->Query("PRAGMA foreign_keys = OFF");  // the default in the SQLite shell
    // With foreign keys off, rows in other tables that refer to the account stay behind. The
    // server must cope with a device whose account no longer exists.
    database->Query("DELETE FROM accounts WHERE Id = ?", {ada.Id});
    EXPECT_EQ(ada.Send("GET", "/users/{id}/versions").Status, 403);
    ApiClient newCaller = SignIn("phone");
    EXPECT_NE(newCaller.Id, ada.Id);
    EXPECT_EQ(newCaller.Send("GET", "/users/{id}/versions").Status, 200);

    // A device also gets a new account if its own account was deleted while the device used another account.
    database->Query("INSERT INTO homes VALUES ((SELECT Device FROM devices WHERE Account = ?), ?)",
                    {newCaller.Id, ada.Id});
    // The device's row in `homes` names the deleted account, so the server must not send the
    // device back there.
    newCaller.UseAccount(newCaller.Send("POST", "/users", R"({"Id":"phone","SignedOut":true})"));
    EXPECT_NE(newCaller.Id, ada.Id);
    EXPECT_EQ(newCaller.Send("GET", "/users/{id}/versions").Status, 200);
}

// Replaces, duplicates or deletes random parts of the text.
std::string Mutate(std::string text, RandomStream& random) {
    // The piece {'\0'} is a string of one zero byte. Written as "\0", it would be empty.
    const std::string pieces[] = {"\"",     "{",    "[", "\\",      "%",    "/", "null",
                                  "-1e999", "\xFF", "'", "\\u0000", {'\0'}, " "};
    for (int changes = 1 + random.NextIntBelow(3); changes > 0 && !text.empty(); changes--) {
        // Replaces 0 to 5 characters, where 0 means an insertion. A duplication puts the rest of
        // the text in their place: "abcdef" at 2 with length 1 becomes "abcdefdef". A piece
        // shorter than the replaced part makes the text shrink.
        size_t at = random.NextIntBelow(text.size()), length = random.NextIntBelow(6);
        bool isDuplicated = random.NextIntBelow(4) == 0;
        text.replace(at, length, isDuplicated ? text.substr(at) : pieces[random.NextIntBelow(std::size(pieces))]);
    }
    return text;
}

TEST_F(ServerTest, HandlesMutatedRequests) {
    // The fixed seed repeats the same mutations in each run, so that a failure can be reproduced.
    RandomStream random(7);
    std::vector<Request> valid = GetAccountRequests();
    valid.push_back({"POST", "/users", R"({"Id":"phone","AppVersion":"1.0.0"})"});
    const std::string unusualHeaders[] = {"Range: bytes=5-1,-99,7-", "Content-Encoding: gzip", "Accept-Encoding: br",
                                          "Content-Type: multipart/form-data; boundary=x", "Accept: */*"};
    ApiClient bystander = SignIn("bystander"), ada;
    for (int i = 0; i < 3000; i++) {
        // Signs in again regularly, because a request can delete the account, and later ones would
        // then be refused before their content is examined.
        if (i % 10 == 0) ada = SignIn("phone");
        auto [method, path, body] = valid[random.NextIntBelow(valid.size())];
        if (path.find("{id}") != path.npos) path.replace(path.find("{id}"), 4, ada.Id);
        std::string key = "x-api-key: " + ada.ApiKey, token = "Authorization: Bearer " + ada.Token,
                    other = unusualHeaders[4];
        // The body is listed four times, so it is changed in about 4 of 9 requests. The pointers
        // let one part be changed in place before the request is put together.
        std::string* parts[] = {&body, &body, &body, &body, &path, &method, &key, &token, &other};
        if (random.NextIntBelow(8) == 0) other = unusualHeaders[random.NextIntBelow(std::size(unusualHeaders))];
        std::string& part = *parts[random.NextIntBelow(std::size(parts))];
        part = Mutate(part, random);

        // The length is taken after the mutation, so a changed body still arrives complete.
        std::string bytes = method + " /api/v1" + path + " HTTP/1.1\r\n" + key + "\r\n" + token + "\r\n" + other +
                            "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        int status = SendRaw(bytes);
        ASSERT_NE(status, 500) << bytes;  // the server does not respond to invalid HTTP requests
    }
    EXPECT_EQ(bystander.Send("GET", "/users/{id}").Status, 200);
}

TEST_F(ServerTest, KeepsACompleteCloudSaveIfTheServerIsKilled) {
    ApiClient ada = SignIn("phone");
    // The content follows from the version, so a mix of two versions or a cut copy is noticed.
    // Version 27 gives 300'000 times the letter b.
    auto makeCloudSave = [](int version) { return std::string(300'000, char('a' + version % 26)); };
    for (int round = 0; round < 5; round++) {
        // The server must stop before the fork, because only the calling thread continues in the
        // child, and two processes would otherwise share its connections.
        server = nullptr;
        int updates[2];
        ASSERT_EQ(pipe(updates), 0);
        pid_t child = fork();
        if (child == 0) {
            Start();
            ada.Address = server->GetAddress();
            // The loop has no end condition. The child is killed or leaves through _exit, which
            // skips the fixture's destructor, so the child never deletes the folder that the
            // parent still needs.
            for (int version = std::stoi(ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "SaveVersion"));;) {
                ada.UploadSave(makeCloudSave(++version));
                if (write(updates[1], "!", 1) != 1) _exit(1);
            }
        }
        // With the parent's writing end closed, the read below returns 0 instead of waiting
        // forever if the child ends early. A byte arrives only after an upload has returned.
        close(updates[1]);
        char stored;
        ASSERT_EQ(read(updates[0], &stored, 1), 1);
        // Waits from 2 ms in the first round to 8.8 ms in the last, so that the kill hits
        // different moments of later uploads.
        usleep(2000 + 1700 * round);
        kill(child, SIGKILL);
        // The child must be gone before a new server opens the database.
        waitpid(child, nullptr, 0);
        close(updates[0]);

        Start();
        ada.Address = server->GetAddress();
        HttpResponse response = ada.Send("GET", "/users/{id}");
        int version = std::stoi(ApiClient::GetMember(response, "SaveVersion"));
        // Each round adds at least one upload before the kill, so the version is at least 1 after
        // round 0 and at least 5 after round 4.
        EXPECT_GT(version, round);
        EXPECT_TRUE(ApiClient::GetMember(response, "Metadata") == makeCloudSave(version));
    }
}
}  // namespace
