#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/Fields.h"
#include "server/Accounts.h"
#include "server/DiskSync.h"
#include "server/GiftCodes.h"
#include "server/HttpServer.h"
#include "server/Seasons.h"

// Simulated failures of the server, for tests.
ENUM(SimulatedServerFailure, None, Error, Garbage, NoContent)

// The game's server, which runs as long as this object exists. The changes of each call are stored completely or not at
// all. The log contains no data from callers.
class Server : IRequestHandler {
public:
    // Starts the server. Throws if the database or the port is not available.
    explicit Server(ServerSettings settings);
    ~Server();

    // Returns the server's address, such as "http://127.0.0.1:40123". The paths of all calls start with /api/v1.
    std::string GetAddress() const;
    // Sets the failure that the server simulates, starting with the next call.
    void SimulateFailure(SimulatedServerFailure failure) { simulatedFailure = failure; }
    // Adds a gift code. Returns false if the code already exists.
    bool AddGiftCode(const GiftCode& gift);
    // Merges the write-ahead log into the database, so that a copy of the file is complete. Also deletes some old
    // scores and loads a renewed certificate. Call this regularly; it does not block requests.
    void RunMaintenance();
    // If the database's folder was deleted while the server is running, writes the database to a new file. Otherwise,
    // all data would be lost when the server stops.
    void RecreateDatabaseIfDeleted();

private:
    struct Route;
    std::vector<Route> MakeRoutes();

    // Locks the database for the calling thread. If the file was replaced, opens it again first.
    std::unique_lock<std::mutex> LockDatabase();

    void DeleteOldScores();
    void MergeWriteAheadLog();

    size_t AuthorizeAndGetMaxBodySize(const HttpServerRequest& header) override;
    HttpServerResponse HandleRequest(const HttpServerRequest& request) override;
    void CallAfterStoreAttempt(std::function<void(bool isStored)> callback) override;
    HttpServerResponse ProcessRequest(const HttpServerRequest& request);
    // Processes an authenticated call and stores its changes. Returns the response.
    Value RunInTransaction(ApiCall& call, const Route& route, const HttpServerRequest& request);
    // Throws ApiError if the route requires an API key and the request does not contain the right one.
    void CheckApiKey(const Route& route, const HttpServerRequest& request) const;
    // Finds the route of a request. Throws ApiError if the route does not exist or the API key is invalid.
    std::pair<const Route&, ApiCall> FindRouteAndCreateCall(const HttpServerRequest& request) const;
    // Checks that the caller owns the account. Throws ApiError if not, or if the caller has not signed in since the
    // database was restored from a backup. The caller of this function must hold the database lock.
    void Authenticate(ApiCall& call, const Route& route, const HttpServerRequest& request);

    const ServerSettings settings;
    std::atomic<SimulatedServerFailure> simulatedFailure = SimulatedServerFailure::None;
    std::mutex databaseMutex;  // protects the database; held only for queries, not while requests are parsed
    std::unique_ptr<Database> database;
    DiskSync disk;
    Accounts accounts;
    Seasons seasons;
    GiftCodes giftCodes;
    const std::vector<Route> routes;
    HttpServer listener;  // declared last, so that it stops before the other members are destroyed
};
