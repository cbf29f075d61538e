/*
 * Takes one request from its head to its answer. The constructor has the head admitted and learns
 * the largest body, Hear() collects the pieces, and Answer() produces the reply once and keeps it.
 * Once a refusal is set, Hear() drops further pieces and the Answerer is not asked for an answer.
 */
#include "server/Exchange.h"

#include "server/Call.h"

Exchange::Exchange(Traffic& traffic, Lines::Line* line, Incoming head)
    : traffic(traffic), line(line), request(std::move(head)) {
    traffic.Exchanges++;
    try {
        largestBody = traffic.Answerer.Admit(request);
    } catch (const Refusal& why) {
        Refuse(why.Status);
    }
}

Exchange::~Exchange() { traffic.Exchanges--; }

bool Exchange::IsWithStranger() const { return refusal == Status::Unauthorized; }

void Exchange::Hear(std::string_view piece) {
    if (refusal != 0) return;
    std::string& body = request.Body;
    size_t size = body.size() + piece.size();
    if (size > largestBody) return Refuse(Status::TooLarge);
    if (size > body.capacity()) {
        size_t before = body.capacity();
        // Doubling saves copying the body for each piece, but stops at the limit: if 1000 bytes
        // are needed and 1500 allowed, it asks for 1500. The line is charged only for the growth.
        body.reserve(std::min(2 * size, largestBody));
        traffic.OpenLines.TakeMemory(line, body.capacity() - before);
    }
    body += piece;
}

const Outgoing& Exchange::Answer() {
    if (answer) return *answer;
    traffic.OpenLines.EndRequest(line);
    if (refusal == 0 && !traffic.OpenLines.MayHaveAnswer(line)) Refuse(Status::TooOften);
    answer = Ask();
    if (!traffic.OpenLines.BeginAnswer(line, answer->Body.size())) answer->Body = {};
    return *answer;
}

// Replaces an earlier answer, and Answer() then returns this one without asking again.
void Exchange::Fail() { answer = {Status::ServerError}; }

Outgoing Exchange::Ask() {
    if (refusal != 0) return {refusal};
    Incoming whole = std::move(request);  // it takes no memory while the answer is sent
    try {
        return traffic.Answerer.Answer(whole);
    } catch (const Refusal& why) {
        return {why.Status};
    }
}

void Exchange::Refuse(int status) {
    refusal = status;
    request.Body = {};
}
