#pragma once
#include <atomic>

#include "engine/device/Http.h"
#include "engine/device/HttpAddress.h"

// State shared by the thread that runs a transfer and the thread that waits for it.
struct TransferState {
    std::atomic<bool> IsHostResolved = false;
    std::atomic<bool> IsCancelled = false;  // set when the caller stops waiting; cancels the transfer
};

// Sends the request on this thread and waits for the response. This can take a long time, for example while the library
// looks up a host.
HttpResponse TransferOnThisThread(const HttpRequest& request, const HttpAddress& address, TransferState& state);
