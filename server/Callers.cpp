#include "server/Callers.h"

namespace {
constexpr size_t Most = 64, Spare = 8;  // the spare threads serve while those who were hung up on leave

// Its thread notices at its next read or write.
void HangUp(socket_t socket) { ::shutdown(socket, SHUT_RDWR); }
// The same, but an answer that is on its way arrives.
void StopListening(socket_t socket) { ::shutdown(socket, SHUT_RD); }
}  // namespace

Callers::Callers(const ServerSettings& settings)
    : ThreadPool(Most + Spare), headSeconds(settings.HeadSeconds), callSeconds(settings.CallSeconds) {}

Callers::Line::Line(Callers& callers, socket_t socket) : callers(callers), socket(socket), limit(callers.headSeconds) {
    std::lock_guard lock(callers.mutex);
    if (callers.isEnding) StopListening(socket);
    if (callers.lines.size() >= Most) HangUp(callers.lines.front()->socket);
    callers.lines.push_back(this);
}

Callers::Line::~Line() {
    std::lock_guard lock(callers.mutex);
    callers.lines.remove(this);
}

void Callers::Line::OnHeadRead() {
    std::lock_guard lock(callers.mutex);
    limit = callers.callSeconds;
}

void Callers::enqueue(std::function<void()> serve) {
    HangUpOnSlow();
    ThreadPool::enqueue(std::move(serve));
}

void Callers::on_idle() { HangUpOnSlow(); }

void Callers::HangUpOnSlow() {
    std::lock_guard lock(mutex);
    for (Line* line : lines)
        if (std::chrono::duration<double>(Line::Steady::now() - line->begin).count() > line->limit)
            HangUp(line->socket);
}

void Callers::shutdown() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
        for (Line* line : lines) StopListening(line->socket);
    }
    ThreadPool::shutdown();
}
