#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/Fields.h"
#include "server/Accounts.h"
#include "server/GiftCodes.h"
#include "server/Listener.h"
#include "server/Seasons.h"
#include "server/SharedSync.h"

// How a server can be told to misbehave, to show that the game bears it.
ENUM(Mischief, None, Error, Garbage, NoContent)

// The other end of the game's web calls. It listens from its making to its end. Each call is stored whole or not at
// all, and nothing that a caller sends is written to the log.
class Server : IAnswerer {
public:
    // Throws if its database or its port cannot be had.
    explicit Server(ServerSettings settings);
    ~Server();

    // "http://127.0.0.1:40123"; the game's calls stand under /api/v1.
    std::string Address() const;
    // From the next call on.
    void Misbehave(Mischief how) { mischief = how; }
    // False: that code exists.
    bool AddGift(const GiftCode& gift);
    // For now and then: makes the database whole without its log, so that a plain copy holds all, forgets a few of the
    // scores that count no more, and takes a renewed certificate. No call waits for it.
    void Tidy();
    // Writes its database where it was, should somebody have deleted that folder. It is the next server's.
    void WriteAnew();

private:
    struct Route;
    std::vector<Route> Routes();

    // The database for one thread, for as long as it holds this: the one that lies there now, as somebody may have put
    // another one in its place.
    std::unique_lock<std::mutex> TakeDatabase();

    size_t Admit(const Incoming& head) override;
    Outgoing Answer(const Incoming& request) override;
    void WhenStored(std::function<void(bool isStored)> tell) override;
    Outgoing Serve(const Incoming& request);
    // Finds what is asked for, and refuses whoever has not the key for it.
    std::pair<const Route&, Call> Read(const Incoming& request) const;
    // Refuses whoever does not own the account that the call names, or has not signed in since this server was put
    // back: what he knows of his account may be wrong. For one thread at a time.
    void Identify(Call& call, const Route& route, const Incoming& request);

    const ServerSettings settings;
    std::atomic<Mischief> mischief = Mischief::None;
    std::mutex oneAtATime;  // for the database alone: nothing is read or parsed meanwhile
    std::unique_ptr<Database> database;
    SharedSync disk;
    Accounts accounts;
    Seasons seasons;
    GiftCodes gifts;
    const std::vector<Route> routes;
    Listener listener;  // the last to begin and the first to end
};
