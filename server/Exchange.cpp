#include "server/Exchange.h"

#include "server/Call.h"

namespace {
constexpr size_t OrdinaryBody = 64 << 10;
constexpr int MostLarge = 12, MostLargeEach = 3;
}  // namespace

bool Traffic::BeginLarge(const std::string& sender) {
    std::lock_guard lock(mutex);
    if (large.size() >= MostLarge || std::ranges::count(large, sender) >= MostLargeEach) return false;
    large.push_back(sender);
    return true;
}

void Traffic::EndLarge(const std::string& sender) {
    std::lock_guard lock(mutex);
    large.erase(std::ranges::find(large, sender));
}

Exchange::Exchange(Traffic& traffic, Incoming head) : traffic(traffic), request(std::move(head)) {
    traffic.Exchanges++;
    try {
        largestBody = traffic.Answerer.Admit(request);
    } catch (const Refusal& why) {
        Refuse(why.Status);
    }
}

Exchange::~Exchange() {
    if (isLarge) traffic.EndLarge(request.Sender);
    traffic.Exchanges--;
}

bool Exchange::IsWithStranger() const { return refusal == Status::Unauthorized; }

bool Exchange::Hear(std::string_view piece) {
    if (refusal == 0) Keep(piece);
    return std::chrono::steady_clock::now() - begin < traffic.LongestRequest;
}

void Exchange::Keep(std::string_view piece) {
    size_t size = request.Body.size() + piece.size();
    if (size > largestBody) return Refuse(Status::TooLarge);
    if (size > OrdinaryBody && !isLarge) {
        isLarge = traffic.BeginLarge(request.Sender);
        if (!isLarge) return Refuse(Status::Busy);
        request.Body.reserve(largestBody);
    }
    request.Body += piece;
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
    request.Body = {};
}
