#include "server/Server.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
constexpr std::string_view IdMark = "{id}", Bearer = "Bearer ";

// Who may make a call: anybody; every copy of the game; the owner of the account in the path; the same unless banned.
enum class Right { Anybody, Game, Owner, FairOwner };

// What stands in the path for {id}, which is one segment; empty if the pattern has none; nothing if it does not fit.
std::optional<std::string> Match(std::string_view pattern, std::string_view path) {
    size_t mark = pattern.find(IdMark);
    if (mark == pattern.npos) return pattern == path ? std::optional<std::string>("") : std::nullopt;
    std::string_view before = pattern.substr(0, mark), after = pattern.substr(mark + IdMark.size());
    if (path.size() <= before.size() + after.size() || !path.starts_with(before) || !path.ends_with(after)) return {};
    std::string id(path.substr(before.size(), path.size() - before.size() - after.size()));
    if (id.find('/') != id.npos) return {};
    return id;
}

// No call has more than a handful of members. Very many take very much memory, however short they are.
bool HasFewMembers(const std::string& json) {
    constexpr int MostCommas = 100;
    int commas = 0;
    bool isInText = false;
    for (size_t i = 0; i < json.size(); i++) {
        if (json[i] == '\\') i++;
        else if (json[i] == '"') isInText = !isInText;
        else if (json[i] == ',' && !isInText) commas++;
    }
    return commas <= MostCommas;
}

Value BodyOf(const HttpServerRequest& request) {
    if (request.Method == "GET" || request.Method == "DELETE") return {};
    std::string error;
    Value body = HasFewMembers(request.Body) ? ParseJson(request.Body, error) : Value();
    if (!body.AsMap()) throw ApiError{HttpStatus::BadRequest};
    return body;
}

std::string TokenOf(const HttpServerRequest& request) {
    return request.Authorization.starts_with(Bearer) ? request.Authorization.substr(Bearer.size()) : "";
}

// This server does not know where its callers live.
Value ReadTier(const ApiCall&) {
    Value::Map data = {{"tier", 1}, {"country", ""}, {"country_code", ""}};
    return Value::Map{{"status", HttpStatus::Ok}, {"message", ""}, {"data", data}};
}

std::unique_ptr<Database> OpenToServe(const std::string& folder) {
    auto database = OpenServerDatabase(folder);
    if (Clock::GetSimulatedTime()) return database;
    // No call waits for the disk by itself, nor works the log into the file: that is Tidy's.
    database->Query("PRAGMA synchronous = NORMAL");
    database->Query("PRAGMA wal_autocheckpoint = 10000");
    return database;
}

std::unique_ptr<Database> OpenAfterTheLast(const std::string& folder) {
    bool hasCrashed = std::filesystem::exists(GetDatabaseLogFile(folder));
    if (hasCrashed) CheckServerDatabase(folder);
    return OpenToServe(folder);
}

// What goes wrong in here is told to the host, not to the caller.
auto Guarded(auto serve) {
    try {
        return serve();
    } catch (const std::exception& e) {
        LogException("[Server] A call failed", e);
        throw ApiError{HttpStatus::ServerError};
    }
}
}  // namespace

struct Server::Route {
    std::string_view Method, Path;
    Right Needs;
    std::function<Value(const ApiCall&)> Serve;
    size_t LargestBody = 16 << 10;
};

std::vector<Server::Route> Server::MakeRoutes() {
    using std::bind_front;
    // Signs that stand in a text within a text take up to three times their room.
    constexpr size_t LargestUpload = 3 * Accounts::MaxCloudSaveSize;
    return {
        {"POST", "/api/v1/users", Right::Game, bind_front(&Accounts::SignIn, &accounts)},
        {"POST", "/api/v1/users/{id}/link", Right::Owner, bind_front(&Accounts::Link, &accounts)},
        {"POST", "/api/v1/users/{id}/unlink", Right::Owner, bind_front(&Accounts::Unlink, &accounts)},
        {"PUT", "/api/v1/users/{id}", Right::Owner, bind_front(&Accounts::Update, &accounts), LargestUpload},
        {"GET", "/api/v1/users/{id}", Right::Owner, bind_front(&Accounts::ReadAccount, &accounts)},
        {"GET", "/api/v1/users/{id}/versions", Right::Owner, bind_front(&Accounts::ReadVersion, &accounts)},
        {"DELETE", "/api/v1/users/{id}", Right::Owner, bind_front(&Accounts::Delete, &accounts)},
        {"GET", "/api/v1/arena/time", Right::Game, bind_front(&Seasons::ReadTime, &seasons)},
        {"POST", "/api/v1/arena/{id}", Right::FairOwner, bind_front(&Seasons::PostScore, &seasons)},
        {"GET", "/api/v1/arena/tops/{id}", Right::Owner, bind_front(&Seasons::ReadLeaderboard, &seasons)},
        {"PUT", "/api/v1/gift-code/{id}", Right::FairOwner, bind_front(&GiftCodes::Redeem, &gifts)},
        {"POST", "/api/v1/gift-code/{id}/preview", Right::FairOwner, bind_front(&GiftCodes::Preview, &gifts)},
        {"GET", "/api/user-tier/get", Right::Anybody, ReadTier},
    };
}

Server::Server(ServerSettings with)
    : settings(std::move(with)),
      database(OpenAfterTheLast(settings.Folder)),
      disk(GetDatabaseLogFile(settings.Folder)),
      accounts(*database, settings),
      seasons(*database, settings),
      gifts(*database, settings),
      routes(MakeRoutes()),
      listener(settings, *this) {}

Server::~Server() = default;

std::string Server::GetAddress() const {
    std::string scheme = settings.Certificate.empty() ? "http://" : "https://";
    bool isIPv6 = settings.Host.find(':') != std::string::npos;
    std::string host = isIPv6 ? "[" + settings.Host + "]" : settings.Host;
    return scheme + host + ":" + std::to_string(listener.Port());
}

bool Server::AddGiftCode(const GiftCode& gift) {
    auto lock = LockDatabase();
    return gifts.Add(gift);
}

void Server::RunMaintenance() {
    try {
        auto lock = LockDatabase();
        seasons.DeleteOldScores(settings.Now());
        if (database->HasFileMoved()) return;
        Database beside(GetDatabaseFile(settings.Folder));
        lock.unlock();
        beside.TruncateLog();
        listener.ReloadCertificate();
    } catch (const std::exception& e) {
        LogException("[Server] It cannot tidy up", e);
    }
}

std::unique_lock<std::mutex> Server::LockDatabase() {
    std::unique_lock lock(oneAtATime);
    bool isReplaced = database->HasFileMoved() && std::filesystem::exists(GetDatabaseFile(settings.Folder));
    if (isReplaced) *database = std::move(*OpenToServe(settings.Folder));
    return lock;
}

void Server::RecreateDatabase() {
    std::lock_guard lock(oneAtATime);
    if (!database->HasFileMoved()) return;
    std::filesystem::create_directories(settings.Folder);
    Database anew(GetDatabaseFile(settings.Folder));
    database->CopyTo(anew);
}

size_t Server::GetMaxBodySize(const HttpServerRequest& header) {
    if (simulatedFailure != SimulatedServerFailure::None) return Accounts::MaxCloudSaveSize;
    return Guarded([&] {
        auto [route, call] = ParseRequest(header);
        if (route.Needs < Right::Owner) return route.LargestBody;
        auto lock = LockDatabase();
        Authenticate(call, route, header);
        return route.LargestBody;
    });
}

HttpServerResponse Server::HandleRequest(const HttpServerRequest& request) {
    if (simulatedFailure == SimulatedServerFailure::Error) return {HttpStatus::ServerError};
    if (simulatedFailure == SimulatedServerFailure::Garbage) return {HttpStatus::Ok, R"({"Id":["<html>)"};
    if (simulatedFailure == SimulatedServerFailure::NoContent) return {HttpStatus::NoContent};
    return Guarded([&] { return ProcessRequest(request); });
}

void Server::CallWhenStored(std::function<void(bool isStored)> callback) {
    if (Clock::GetSimulatedTime()) callback(true);
    else disk.CallWhenSynced(std::move(callback));
}

HttpServerResponse Server::ProcessRequest(const HttpServerRequest& request) {
    auto [route, call] = ParseRequest(request);
    call.Body = BodyOf(request);

    Value answer;
    {
        auto lock = LockDatabase();
        Database::Transaction whole(*database);
        Authenticate(call, route, request);
        answer = route.Serve(call);
        whole.Commit();
    }
    return {HttpStatus::Ok, ToJson(answer), call.Mark};
}

std::pair<const Server::Route&, ApiCall> Server::ParseRequest(const HttpServerRequest& request) const {
    for (const Route& route : routes) {
        auto account = Match(route.Path, request.Path);
        if (!account || route.Method != request.Method) continue;
        bool needsKey = route.Needs >= Right::Game && !settings.ApiKey.empty();
        if (needsKey && !Keys::AreEqual(request.ApiKey, settings.ApiKey)) throw ApiError{HttpStatus::Unauthorized};
        return {route, {.Account = *account, .Sender = request.Sender, .Now = settings.Now()}};
    }
    throw ApiError{HttpStatus::NotFound};
}

void Server::Authenticate(ApiCall& call, const Route& route, const HttpServerRequest& request) {
    call.Mark = GetDatabaseMark(*database);
    if (route.Needs < Right::Owner) return;
    call.Device = accounts.GetDevice(call.Account, TokenOf(request));
    if (!request.KnownMark.empty() && request.KnownMark != call.Mark) throw ApiError{HttpStatus::Forbidden};
    if (route.Needs == Right::FairOwner && accounts.IsBanned(call.Account)) throw ApiError{HttpStatus::Forbidden};
}
