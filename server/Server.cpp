#include "server/Server.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
constexpr std::string_view IdPlaceholder = "{id}", Bearer = "Bearer ";

// Who can make a call: everybody, every copy of the game, the owner of the account in the path, or an owner who is not
// banned.
enum class Permission { Everybody, Game, Owner, UnbannedOwner };

// Returns the part of the path at {id}, or an empty text if the pattern has no {id}. Returns nullopt if the path does
// not match.
std::optional<std::string> Match(std::string_view pattern, std::string_view path) {
    size_t placeholder = pattern.find(IdPlaceholder);
    if (placeholder == pattern.npos) return pattern == path ? std::optional<std::string>("") : std::nullopt;
    std::string_view prefix = pattern.substr(0, placeholder);
    std::string_view suffix = pattern.substr(placeholder + IdPlaceholder.size());
    bool hasId = path.size() > prefix.size() + suffix.size();
    if (!hasId || !path.starts_with(prefix) || !path.ends_with(suffix)) return {};
    std::string id(path.substr(prefix.size(), path.size() - prefix.size() - suffix.size()));
    if (id.find('/') != id.npos) return {};
    return id;
}

// Whether the request has few enough members to be parsed. Parsing many members would need too much memory.
bool HasFewMembers(const std::string& json) {
    constexpr int MaxCommas = 100;
    int commas = 0;
    bool isInString = false;
    for (size_t i = 0; i < json.size(); i++) {
        if (json[i] == '\\') i++;  // skips the escaped character
        else if (json[i] == '"') isInString = !isInString;
        else if (json[i] == ',' && !isInString) commas++;
    }
    return commas <= MaxCommas;
}

Value ParseBody(const HttpServerRequest& request) {
    if (request.Method == "GET" || request.Method == "DELETE") return {};
    std::string error;
    Value body = HasFewMembers(request.Body) ? ParseJson(request.Body, error) : Value();
    if (!body.AsMap()) throw ApiError{HttpStatus::BadRequest};
    return body;
}

std::string GetToken(const HttpServerRequest& request) {
    return request.Authorization.starts_with(Bearer) ? request.Authorization.substr(Bearer.size()) : "";
}

// Returns the same tier for all callers, because the server does not know their country.
Value ReadTier(const ApiCall&) {
    Value::Map data = {{"tier", 1}, {"country", ""}, {"country_code", ""}};
    return Value::Map{{"status", HttpStatus::Ok}, {"message", ""}, {"data", data}};
}

std::unique_ptr<Database> OpenDatabase(const std::string& folder) {
    auto database = OpenServerDatabase(folder);
    if (Clock::GetSimulatedTime()) return database;
    // Queries do not wait for the disk, because CallWhenChangesStored() does. RunMaintenance() regularly merges the
    // write-ahead log into the database.
    database->Query("PRAGMA synchronous = NORMAL");
    database->Query("PRAGMA wal_autocheckpoint = 10000");
    return database;
}

std::unique_ptr<Database> OpenCheckedDatabase(const std::string& folder) {
    bool hasCrashed = std::filesystem::exists(GetDatabaseLogPath(folder));
    if (hasCrashed) CheckServerDatabase(folder);
    return OpenDatabase(folder);
}

// Calls `process`. Logs internal errors instead of sending them to the caller.
auto HideErrors(auto process) {
    try {
        return process();
    } catch (const std::exception& e) {
        LogException("[Server] A request failed", e);
        throw ApiError{HttpStatus::ServerError};
    }
}
}  // namespace

struct Server::Route {
    std::string_view Method, Path;
    Permission Required;
    std::function<Value(const ApiCall&)> Process;
    size_t MaxBodySize = 16 << 10;
};

std::vector<Server::Route> Server::MakeRoutes() {
    using std::bind_front;
    // The cloud save is a JSON text inside another JSON text, where escaping can triple its size.
    constexpr size_t MaxUploadSize = 3 * Accounts::MaxCloudSaveSize;
    return {
        {"POST", "/api/v1/users", Permission::Game, bind_front(&Accounts::SignIn, &accounts)},
        {"POST", "/api/v1/users/{id}/link", Permission::Owner, bind_front(&Accounts::LinkIdentity, &accounts)},
        {"POST", "/api/v1/users/{id}/unlink", Permission::Owner, bind_front(&Accounts::UnlinkIdentity, &accounts)},
        {"PUT", "/api/v1/users/{id}", Permission::Owner, bind_front(&Accounts::UpdateAccount, &accounts),
         MaxUploadSize},
        {"GET", "/api/v1/users/{id}", Permission::Owner, bind_front(&Accounts::ReadAccount, &accounts)},
        {"GET", "/api/v1/users/{id}/versions", Permission::Owner,
         bind_front(&Accounts::ReadCloudSaveVersion, &accounts)},
        {"DELETE", "/api/v1/users/{id}", Permission::Owner, bind_front(&Accounts::DeleteAccount, &accounts)},
        {"GET", "/api/v1/arena/time", Permission::Game, bind_front(&Seasons::ReadSeasonTimes, &seasons)},
        {"POST", "/api/v1/arena/{id}", Permission::UnbannedOwner, bind_front(&Seasons::StoreScore, &seasons)},
        {"GET", "/api/v1/arena/tops/{id}", Permission::Owner, bind_front(&Seasons::ReadLeaderboard, &seasons)},
        {"PUT", "/api/v1/gift-code/{id}", Permission::UnbannedOwner, bind_front(&GiftCodes::RedeemCode, &giftCodes)},
        {"POST", "/api/v1/gift-code/{id}/preview", Permission::UnbannedOwner,
         bind_front(&GiftCodes::PreviewCode, &giftCodes)},
        {"GET", "/api/user-tier/get", Permission::Everybody, ReadTier},
    };
}

Server::Server(ServerSettings initialSettings)
    : settings(std::move(initialSettings)),
      database(OpenCheckedDatabase(settings.Folder)),
      disk(GetDatabaseLogPath(settings.Folder)),
      accounts(*database, settings),
      seasons(*database, settings),
      giftCodes(*database, settings),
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
    return giftCodes.AddCode(gift);
}

void Server::RunMaintenance() {
    try {
        auto lock = LockDatabase();
        seasons.DeleteOldScores(settings.Now());
        if (database->HasFileMoved()) return;
        Database connection(GetDatabasePath(settings.Folder));
        lock.unlock();
        connection.CheckpointWriteAheadLog();
        listener.ReloadCertificate();
    } catch (const std::exception& e) {
        LogException("[Server] Maintenance failed", e);
    }
}

std::unique_lock<std::mutex> Server::LockDatabase() {
    std::unique_lock lock(databaseMutex);
    bool isReplaced = database->HasFileMoved() && std::filesystem::exists(GetDatabasePath(settings.Folder));
    if (isReplaced) *database = std::move(*OpenDatabase(settings.Folder));
    return lock;
}

void Server::RecreateDatabaseIfDeleted() {
    std::lock_guard lock(databaseMutex);
    if (!database->HasFileMoved()) return;
    std::filesystem::create_directories(settings.Folder);
    Database copy(GetDatabasePath(settings.Folder));
    database->CopyTo(copy);
}

size_t Server::GetMaxBodySize(const HttpServerRequest& header) {
    if (simulatedFailure != SimulatedServerFailure::None) return Accounts::MaxCloudSaveSize;
    return HideErrors([&] {
        auto [route, call] = ParseRequest(header);
        if (route.Required < Permission::Owner) return route.MaxBodySize;
        auto lock = LockDatabase();
        Authenticate(call, route, header);
        return route.MaxBodySize;
    });
}

HttpServerResponse Server::HandleRequest(const HttpServerRequest& request) {
    if (simulatedFailure == SimulatedServerFailure::Error) return {HttpStatus::ServerError};
    if (simulatedFailure == SimulatedServerFailure::Garbage) return {HttpStatus::Ok, R"({"Id":["<html>)"};
    if (simulatedFailure == SimulatedServerFailure::NoContent) return {HttpStatus::NoContent};
    return HideErrors([&] { return ProcessRequest(request); });
}

void Server::CallWhenChangesStored(std::function<void(bool isStored)> callback) {
    if (Clock::GetSimulatedTime()) callback(true);
    else disk.CallWhenSynced(std::move(callback));
}

HttpServerResponse Server::ProcessRequest(const HttpServerRequest& request) {
    auto [route, call] = ParseRequest(request);
    call.Body = ParseBody(request);

    Value response;
    {
        auto lock = LockDatabase();
        Database::Transaction transaction(*database);
        Authenticate(call, route, request);
        response = route.Process(call);
        transaction.Commit();
    }
    return {HttpStatus::Ok, ToJson(response), call.DatabaseId};
}

std::pair<const Server::Route&, ApiCall> Server::ParseRequest(const HttpServerRequest& request) const {
    for (const Route& route : routes) {
        auto account = Match(route.Path, request.Path);
        if (!account || route.Method != request.Method) continue;
        bool needsKey = route.Required >= Permission::Game && !settings.ApiKey.empty();
        if (needsKey && !Keys::EqualsInConstantTime(request.ApiKey, settings.ApiKey))
            throw ApiError{HttpStatus::Unauthorized};
        return {route, {.Account = *account, .Sender = request.Sender, .Now = settings.Now()}};
    }
    throw ApiError{HttpStatus::NotFound};
}

void Server::Authenticate(ApiCall& call, const Route& route, const HttpServerRequest& request) {
    call.DatabaseId = GetDatabaseId(*database);
    if (route.Required < Permission::Owner) return;
    call.Device = accounts.GetDeviceByToken(call.Account, GetToken(request));
    if (!request.KnownDatabaseId.empty() && request.KnownDatabaseId != call.DatabaseId)
        throw ApiError{HttpStatus::Forbidden};
    if (route.Required == Permission::UnbannedOwner && accounts.IsBanned(call.Account))
        throw ApiError{HttpStatus::Forbidden};
}
