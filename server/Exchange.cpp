#include "server/Exchange.h"

#include "server/Call.h"

namespace {
constexpr size_t MostMemory = 64 << 20, MostMemoryEach = 16 << 20;
}  // namespace

bool Traffic::Take(const std::string& sender, size_t bytes) {
    std::lock_guard lock(mutex);
    size_t his = takenBy.contains(sender) ? takenBy[sender] : 0;
    if (taken + bytes > MostMemory || his + bytes > MostMemoryEach) return false;
    taken += bytes;
    takenBy[sender] = his + bytes;
    return true;
}

void Traffic::GiveBack(const std::string& sender, size_t bytes) {
    std::lock_guard lock(mutex);
    taken -= bytes;
    takenBy[sender] -= bytes;
    if (takenBy[sender] == 0) takenBy.erase(sender);
}

Exchange::Exchange(Traffic& traffic, Incoming head) : traffic(traffic), request(std::move(head)) {
    traffic.Exchanges++;
    try {
        largestBody = traffic.Answerer.Admit(request);
    } catch (const Refusal& why) {
        refusal = why.Status;
    }
}

Exchange::~Exchange() {
    Drop();
    traffic.Exchanges--;
}

bool Exchange::IsWithStranger() const { return refusal == Status::Unauthorized; }

bool Exchange::Hear(std::string_view piece) {
    if (refusal == 0) {
        if (request.Body.size() + piece.size() > largestBody) Refuse(Status::TooLarge);
        else if (!traffic.Take(request.Sender, piece.size())) Refuse(Status::Busy);
        else request.Body += piece;
    }
    return std::chrono::steady_clock::now() - begin < traffic.LongestRequest;
}

Outgoing Exchange::Answer() {
    if (refusal != 0) return {refusal};
    try {
        return traffic.Answerer.Answer(request);
    } catch (const Refusal& why) {
        return {why.Status};
    }
}

void Exchange::Refuse(int status) {
    refusal = status;
    Drop();
}

void Exchange::Drop() {
    traffic.GiveBack(request.Sender, request.Body.size());
    request.Body = {};
}
