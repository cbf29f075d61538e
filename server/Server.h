#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/Fields.h"
#include "server/Accounts.h"
#include "server/GiftCodes.h"
#include "server/Listener.h"
#include "server/Seasons.h"

// How a server can be told to misbehave, to show that the game bears it.
ENUM(Mischief, None, Error, Garbage, NoContent)

// The other end of the game's web calls. It listens from its making to its end. Each call is stored whole or not at
// all, and nothing that a caller sends is written to the log.
class Server {
public:
    // Throws if its database or its port cannot be had.
    explicit Server(ServerSettings settings);

    // "http://127.0.0.1:40123"; the game's calls stand under /api/v1.
    std::string Address() const;
    // From the next call on.
    void Misbehave(Mischief how) { mischief = how; }
    // False: that code exists.
    bool AddGift(const GiftCode& gift);

private:
    struct Route;
    std::vector<Route> Routes();
    Outgoing Answer(const Incoming& request);
    Value Serve(const Incoming& request);

    const ServerSettings settings;
    std::atomic<Mischief> mischief = Mischief::None;
    std::mutex oneAtATime;
    std::unique_ptr<Database> database;
    Accounts accounts;
    Seasons seasons;
    GiftCodes gifts;
    Listener listener;  // the last to begin and the first to end
};
