#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/Fields.h"
#include "server/Accounts.h"
#include "server/DiskSync.h"
#include "server/GiftCodes.h"
#include "server/HttpServer.h"
#include "server/Seasons.h"

// How a server can be told to misbehave, to show that the game bears it.
ENUM(SimulatedServerFailure, None, Error, Garbage, NoContent)

// The other end of the game's web calls. It listens from its making to its end. Each call is stored whole or not at
// all, and nothing that a caller sends is written to the log.
class Server : IRequestHandler {
public:
    // Throws if its database or its port cannot be had.
    explicit Server(ServerSettings settings);
    ~Server();

    // "http://127.0.0.1:40123"; the game's calls stand under /api/v1.
    std::string GetAddress() const;
    // From the next call on.
    void SimulateFailure(SimulatedServerFailure failure) { simulatedFailure = failure; }
    // False: that code exists.
    bool AddGiftCode(const GiftCode& gift);
    // For now and then: makes the database whole without its log, so that a plain copy holds all, forgets a few of the
    // scores that count no more, and takes a renewed certificate. No call waits for it.
    void RunMaintenance();
    // Writes its database where it was, should somebody have deleted that folder. It is the next server's.
    void RecreateDatabase();

private:
    struct Route;
    std::vector<Route> MakeRoutes();

    // The database for one thread, for as long as it holds this: the one that lies there now, as somebody may have put
    // another one in its place.
    std::unique_lock<std::mutex> LockDatabase();

    size_t GetMaxBodySize(const HttpServerRequest& header) override;
    HttpServerResponse HandleRequest(const HttpServerRequest& request) override;
    void CallWhenStored(std::function<void(bool isStored)> callback) override;
    HttpServerResponse ProcessRequest(const HttpServerRequest& request);
    // Finds what is asked for, and refuses whoever has not the key for it.
    std::pair<const Route&, ApiCall> ParseRequest(const HttpServerRequest& request) const;
    // Refuses whoever does not own the account that the call names, or has not signed in since this server was put
    // back: what he knows of his account may be wrong. For one thread at a time.
    void Authenticate(ApiCall& call, const Route& route, const HttpServerRequest& request);

    const ServerSettings settings;
    std::atomic<SimulatedServerFailure> simulatedFailure = SimulatedServerFailure::None;
    std::mutex oneAtATime;  // for the database alone: nothing is read or parsed meanwhile
    std::unique_ptr<Database> database;
    DiskSync disk;
    Accounts accounts;
    Seasons seasons;
    GiftCodes gifts;
    const std::vector<Route> routes;
    HttpServer listener;  // the last to begin and the first to end
};
