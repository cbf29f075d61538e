/*
 * Answers the game's API calls from one database, which a mutex protects. A request is judged by
 * its header first, which also decides how large its body may be. Then its route is looked up
 * again, its body is parsed, and the call is authenticated and processed in one transaction.
 * Errors travel as ApiError, and internal exceptions are logged and converted to one. Maintenance
 * and gift codes take the same mutex, and LockDatabase() also switches to a new database file if
 * the old one was replaced.
 */
#include "server/Server.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
constexpr std::string_view IdPlaceholder = "{id}";
constexpr std::string_view TokenPrefix = "Bearer ";

// Which callers a route accepts: everybody, every client with the game's API key, the owner of the account in the URL
// path, or an owner who is not banned.
enum class Permission { Everybody, Game, Owner, UnbannedOwner };
bool RequiresApiKey(Permission permission) { return permission != Permission::Everybody; }
bool RequiresAccount(Permission permission) {
    return permission == Permission::Owner || permission == Permission::UnbannedOwner;
}

// The cloud save is a JSON text inside another JSON text, where escaping can triple its size.
constexpr size_t MaxEscapingFactor = 3;
constexpr size_t MaxUploadSize = MaxEscapingFactor * Accounts::MaxCloudSaveSize;

// Returns the part of the path at {id}, or an empty string if the pattern has no {id}. Returns nullopt if the path does
// not match.
std::optional<std::string> MatchPath(std::string_view pattern, std::string_view path) {
    const size_t placeholderStart = pattern.find(IdPlaceholder);
    const bool hasPlaceholder = placeholderStart != pattern.npos;
    if (!hasPlaceholder) return pattern == path ? std::optional<std::string>("") : std::nullopt;
    const std::string_view prefix = pattern.substr(0, placeholderStart);
    const std::string_view suffix = pattern.substr(placeholderStart + IdPlaceholder.size());
    // An ID has at least one character. The check also keeps prefix and suffix from overlapping:
    // "/api/v1/users/link" has 18 characters and both starts with "/api/v1/users/" (14) and ends
    // with "/link" (5), so `idLength` would wrap around below zero.
    const bool isLongEnough = path.size() > prefix.size() + suffix.size();
    if (!isLongEnough || !path.starts_with(prefix) || !path.ends_with(suffix)) return {};
    const size_t idLength = path.size() - prefix.size() - suffix.size();
    const std::string id(path.substr(prefix.size(), idLength));
    // Otherwise "/api/v1/users/{id}" would also match "/api/v1/users/7/link", with the ID
    // "7/link".
    const bool hasOtherFolders = id.find('/') != id.npos;
    if (hasOtherFolders) return {};
    return id;
}

// Returns the number of commas between members and list elements.
int CountCommasOutsideStrings(const std::string& json) {
    // For {"a":"x,\"y","b":[1,2]} the result is 2: the comma after x is inside a string, and the
    // escaped quote does not end that string. A backslash at the very end just ends the loop.
    int commaCount = 0;
    bool isInString = false;
    for (size_t i = 0; i < json.size(); i++) {
        if (json[i] == '\\') i++;  // skips the escaped character
        else if (json[i] == '"') isInString = !isInString;
        else if (json[i] == ',' && !isInString) commaCount++;
    }
    return commaCount;
}

// Whether parsing the request would need too much memory. Each member needs memory, and commas separate the members.
// Requests of the game contain only a few.
bool IsTooExpensiveToParse(const std::string& json) {
    constexpr int maxCommas = 100;
    return CountCommasOutsideStrings(json) > maxCommas;
}

Value ParseBody(const HttpServerRequest& request) {
    const bool hasBody = request.Method != "GET" && request.Method != "DELETE";
    if (!hasBody) return {};
    // This has to come before ParseJson(), which would already use the memory. Exactly 100 commas
    // are still accepted.
    if (IsTooExpensiveToParse(request.Body)) throw ApiError{HttpStatus::BadRequest};
    std::string error;
    const Value body = ParseJson(request.Body, error);
    // Valid JSON that is a list or a single value is rejected too, because the routes look up
    // members by name.
    if (!body.AsMap()) throw ApiError{HttpStatus::BadRequest};
    return body;
}

std::string GetToken(const HttpServerRequest& request) {
    // The comparison is case-sensitive, so a header that starts with "bearer " counts as having no
    // token.
    const bool hasToken = request.Authorization.starts_with(TokenPrefix);
    return hasToken ? request.Authorization.substr(TokenPrefix.size()) : "";
}

// Returns the same tier for all callers, because the server does not know their country.
Value ReadTier(const ApiCall&) {
    Value::Map data = {{"tier", 1}, {"country", ""}, {"country_code", ""}};
    return Value::Map{{"status", HttpStatus::Ok}, {"message", ""}, {"data", data}};
}

std::unique_ptr<Database> OpenDatabase(const std::string& serverFolder) {
    std::unique_ptr<Database> database = OpenServerDatabase(serverFolder);
    if (!AreDurableWritesRequired()) return database;
    // Queries do not wait for the disk, because CallAfterStoreAttempt() does. RunMaintenance() regularly merges the
    // write-ahead log into the database.
    database->Query("PRAGMA synchronous = NORMAL");
    // SQLite's default is 1000 pages. With a higher limit, fewer commits have to merge the log
    // themselves.
    database->Query("PRAGMA wal_autocheckpoint = 10000");
    return database;
}

std::unique_ptr<Database> OpenCheckedDatabase(const std::string& serverFolder) {
    // SQLite deletes the write-ahead log when the last connection closes properly, so a remaining
    // log means that this did not happen. Look for it before opening the database, which can
    // create a new log.
    const bool hasCrashed = std::filesystem::exists(GetDatabaseLogPath(serverFolder));
    if (hasCrashed) CheckServerDatabase(serverFolder);
    return OpenDatabase(serverFolder);
}

// Calls `process` and returns its result. Logs internal errors instead of sending them to the caller, who receives only
// the status `ServerError`.
auto LogInternalErrors(auto process) {
    // Only exceptions derived from std::exception are converted. Any other type passes through
    // unchanged.
    try {
        return process();
    } catch (const std::exception& e) {
        LogException("[Server] A request failed", e);
        throw ApiError{HttpStatus::ServerError};
    }
}
}  // namespace

// One row of the table in MakeRoutes(). Method and Path are views, so they must refer to text that
// outlives the table, such as string literals.
struct Server::Route {
    std::string_view Method, Path;
    Permission RequiredPermission;
    std::function<Value(const ApiCall&)> Process;
    size_t MaxBodySize = 16 << 10;
};

std::vector<Server::Route> Server::MakeRoutes() {
    using std::bind_front;
    // The functions keep pointers to members of this Server, so the object must stay at its
    // address. A route without its own size limit accepts bodies of up to 16 KiB.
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

// Members are initialized in the order of their declaration. `settings` comes first, because the
// others use it after `initialSettings` was moved from. `listener` comes last, because requests
// can arrive as soon as it exists and need all other members.
Server::Server(ServerSettings initialSettings)
    : settings(std::move(initialSettings)),
      database(OpenCheckedDatabase(settings.Folder)),
      disk(GetDatabaseLogPath(settings.Folder)),
      accounts(*database, settings),
      seasons(*database, settings),
      giftCodes(*database, settings),
      routes(MakeRoutes()),
      listener(settings, *this) {}

// Defined here, because destroying the routes requires the complete type Route, which the header
// only declares.
Server::~Server() = default;

std::string Server::GetAddress() const {
    const std::string scheme = settings.Certificate.empty() ? "http://" : "https://";
    // An IPv6 address contains colons itself, so it needs brackets before the port: "::1" becomes
    // "[::1]:8080".
    const bool isIPv6 = settings.Host.find(':') != std::string::npos;
    const std::string host = isIPv6 ? "[" + settings.Host + "]" : settings.Host;
    return scheme + host + ":" + std::to_string(listener.Port());
}

bool Server::AddGiftCode(const GiftCode& gift) {
    auto lock = LockDatabase();
    return giftCodes.AddCode(gift);
}

// If a step throws, the steps after it are skipped until the next call. Each database step takes
// the lock separately, so requests can run in between.
void Server::RunMaintenance() {
    try {
        DeleteOldScores();
        MergeWriteAheadLog();
        listener.ReloadCertificate();
    } catch (const std::exception& exception) {
        LogException("[Server] Maintenance failed", exception);
    }
}

void Server::DeleteOldScores() {
    std::unique_lock<std::mutex> lock = LockDatabase();
    seasons.DeleteOldScores(settings.Now());
}

void Server::MergeWriteAheadLog() {
    std::unique_lock<std::mutex> lock = LockDatabase();
    // LockDatabase() has already opened a replaced file, so a moved file means a deleted one here.
    // Opening its path could create an empty database, which the next LockDatabase() would mistake
    // for a replacement.
    const bool isFileDeleted = database->HasFileMoved();
    if (isFileDeleted) return;
    // A second connection, so that requests can use the database while the log is merged.
    Database maintenanceConnection(GetDatabasePath(settings.Folder));
    lock.unlock();
    maintenanceConnection.CheckpointWriteAheadLog();
}

std::unique_lock<std::mutex> Server::LockDatabase() {
    std::unique_lock lock(databaseMutex);
    // A deleted file alone is no reason to open the path again: the open connection still has the
    // data, and a new one would start empty.
    const bool isFileReplaced = database->HasFileMoved() && std::filesystem::exists(GetDatabasePath(settings.Folder));
    // Assigns to the existing object instead of replacing the pointer, because `seasons` keeps a
    // reference to it.
    if (isFileReplaced) *database = std::move(*OpenDatabase(settings.Folder));
    return lock;
}

void Server::RecreateDatabaseIfDeleted() {
    std::lock_guard lock(databaseMutex);
    const bool isFileDeleted = database->HasFileMoved();
    if (!isFileDeleted) return;
    std::filesystem::create_directories(settings.Folder);
    Database newDatabase(GetDatabasePath(settings.Folder));
    // Once this file exists, the next LockDatabase() notices that the old one has moved and
    // switches to the copy.
    database->CopyTo(newDatabase);
}

size_t Server::AuthorizeAndGetMaxBodySize(const HttpServerRequest& header) {
    // A simulated failure follows after the body, so accept any request until then.
    const bool isFailureSimulated = simulatedFailure != SimulatedServerFailure::None;
    if (isFailureSimulated) return MaxUploadSize;
    return LogInternalErrors([&] {
        // An unknown path or a wrong API key is rejected here without using the database.
        auto [route, call] = FindRouteAndCreateCall(header);
        if (RequiresAccount(route.RequiredPermission)) {
            const std::unique_lock<std::mutex> lock = LockDatabase();
            // The result is discarded. RunInTransaction() authenticates again, because the account
            // can change before the request is processed.
            Authenticate(call, route, header);
        }
        return route.MaxBodySize;
    });
}

HttpServerResponse Server::HandleRequest(const HttpServerRequest& request) {
    constexpr const char* invalidJson = R"({"Id":["<html>)";
    // A simulated failure returns before any route runs, so it stores nothing. If the simulation
    // ends between header and body, the request still goes through all checks in ProcessRequest().
    switch (simulatedFailure) {
        case SimulatedServerFailure::Error:
            return {.Status = HttpStatus::ServerError};
        case SimulatedServerFailure::Garbage:
            return {.Status = HttpStatus::Ok, .Body = invalidJson};
        case SimulatedServerFailure::NoContent:
            return {.Status = HttpStatus::NoContent};
        case SimulatedServerFailure::None:
            break;
    }
    return LogInternalErrors([&] { return ProcessRequest(request); });
}

void Server::CallAfterStoreAttempt(std::function<void(bool isStored)> callback) {
    // If durable writes are not required, the callback runs immediately on this thread and does
    // not wait for the disk.
    if (AreDurableWritesRequired()) disk.FlushThenCall(std::move(callback));
    else callback(/*isStored=*/true);
}

HttpServerResponse Server::ProcessRequest(const HttpServerRequest& request) {
    auto [route, call] = FindRouteAndCreateCall(request);
    // Parse before RunInTransaction() takes the lock, so that a large body does not hold up other
    // requests.
    call.Body = ParseBody(request);
    const Value response = RunInTransaction(call, route, request);
    // `call.DatabaseId` is empty until Authenticate() has set it, so read it only after the
    // transaction.
    return {.Status = HttpStatus::Ok, .Body = ToJson(response), .DatabaseId = call.DatabaseId};
}

Value Server::RunInTransaction(ApiCall& call, const Route& route, const HttpServerRequest& request) {
    // The lock is declared before the transaction and therefore released after it. If
    // Authenticate() or the route throws, Commit() is not reached and the changes are discarded.
    // The checks and the changes share one lock, so no other call can change the account between
    // them.
    std::unique_lock<std::mutex> lock = LockDatabase();
    Database::Transaction transaction(*database);
    Authenticate(call, route, request);
    Value response = route.Process(call);
    transaction.Commit();
    return response;
}

void Server::CheckApiKey(const Route& route, const HttpServerRequest& request) const {
    // If the settings contain no key, no route requires one.
    const bool isKeyNeeded = RequiresApiKey(route.RequiredPermission) && !settings.ApiKey.empty();
    // An ordinary comparison stops at the first difference, so its duration would reveal how much
    // of a guessed key is right.
    const bool isAllowed = !isKeyNeeded || Keys::EqualsInConstantTime(request.ApiKey, settings.ApiKey);
    if (!isAllowed) throw ApiError{HttpStatus::Unauthorized};
}

std::pair<const Server::Route&, ApiCall> Server::FindRouteAndCreateCall(const HttpServerRequest& request) const {
    for (const Route& route : routes) {
        const std::optional<std::string> idInPath = MatchPath(route.Path, request.Path);
        // A matching path with another method does not end the search: GET "/api/v1/users/7"
        // passes the PUT route before it reaches its own. If no method matches, the result is
        // NotFound.
        const bool isMatch = idInPath && route.Method == request.Method;
        if (!isMatch) continue;
        CheckApiKey(route, request);
        // The reference stays valid, because `routes` is constant and lives as long as the server.
        return {route, {.Account = *idInPath, .Sender = request.Sender, .Now = settings.Now()}};
    }
    throw ApiError{HttpStatus::NotFound};
}

void Server::Authenticate(ApiCall& call, const Route& route, const HttpServerRequest& request) {
    // Set this before the early return, so that responses of routes without an account contain the
    // ID too.
    call.DatabaseId = GetDatabaseId(*database);
    if (!RequiresAccount(route.RequiredPermission)) return;
    call.Device = accounts.GetDeviceByToken(call.Account, GetToken(request));
    // A request without an ID is accepted; one with the ID of another database is not.
    const bool knowsDatabase = request.LastDatabaseId.empty() || request.LastDatabaseId == call.DatabaseId;
    if (!knowsDatabase) throw ApiError{HttpStatus::Forbidden};
    // Bans are looked up only for routes that exclude banned players. A banned owner can still use
    // the others, for example to read or delete the account.
    const bool isBanned = route.RequiredPermission == Permission::UnbannedOwner && accounts.IsBanned(call.Account);
    if (isBanned) throw ApiError{HttpStatus::Forbidden};
}
