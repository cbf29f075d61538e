/*
 * Delivers messages to stderr and to registered listeners. The public functions pick a kind and
 * hand over to Write(), which holds the mutex until the last listener has returned, so a slow
 * listener delays other threads that log.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace {
using LogListener = std::function<void(LogKind, const std::string&)>;

bool isPrinting = true;
std::recursive_mutex mutex;  // recursive, because listeners may log
std::vector<std::shared_ptr<LogListener>> listeners;

void Write(LogKind kind, const std::string& line) {
    std::lock_guard lock(mutex);
    if (isPrinting)
        std::fprintf(stderr, "%s%s\n", kind == LogKind::Log ? "" : (GetEnumName(kind) + ": ").c_str(), line.c_str());
    // A listener may add or release listeners while it runs, which would invalidate a loop over
    // `listeners` itself. The copy also keeps a listener alive if it is released during the loop,
    // so it still receives this message.
    auto currentListeners = listeners;
    for (auto& listener : currentListeners) (*listener)(kind, line);
}
}  // namespace

void Log(const std::string& message) { Write(LogKind::Log, message); }
void LogWarning(const std::string& message) { Write(LogKind::Warning, message); }
void LogError(const std::string& message) { Write(LogKind::Error, message); }
void LogFailedAssertion(const std::string& message) { Write(LogKind::Assert, message); }
void LogException(const std::string& context, const std::exception& exception) {
    Write(LogKind::Exception, context + ": " + exception.what());
}

bool IsError(LogKind kind) { return kind != LogKind::Log && kind != LogKind::Warning; }

void SetStderrLogging(bool enabled) { isPrinting = enabled; }

ScopedHold AddLogListener(LogListener listener) {
    std::lock_guard lock(mutex);
    // std::function objects cannot be compared, so the shared pointer identifies the entry that
    // the hold erases.
    auto added = std::make_shared<LogListener>(std::move(listener));
    listeners.push_back(added);
    return ScopedHold([added] {
        std::lock_guard lock(mutex);
        std::erase(listeners, added);
    });
}
