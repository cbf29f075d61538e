#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace {
using Listener = std::function<void(LogKind, const std::string&)>;

bool printing = true;
std::recursive_mutex mutex;  // worker threads log too, and a listener may log itself
std::vector<std::shared_ptr<Listener>> listeners;

void Write(LogKind kind, const std::string& line) {
    std::lock_guard lock(mutex);
    if (printing)
        std::fprintf(stderr, "%s%s\n", kind == LogKind::Log ? "" : (NameOf(kind) + ": ").c_str(), line.c_str());
    auto walked = listeners;
    for (auto& listener : walked) (*listener)(kind, line);
}
}  // namespace

void Log(const std::string& line) { Write(LogKind::Log, line); }
void LogWarning(const std::string& line) { Write(LogKind::Warning, line); }
void LogError(const std::string& line) { Write(LogKind::Error, line); }
void LogAssert(const std::string& line) { Write(LogKind::Assert, line); }
void LogException(const std::string& in, const std::exception& fault) {
    Write(LogKind::Exception, in + ": " + fault.what());
}

bool IsFault(LogKind kind) { return kind != LogKind::Log && kind != LogKind::Warning; }

void SetLogging(bool on) { printing = on; }

Hold OnLogLine(Listener listener) {
    std::lock_guard lock(mutex);
    auto added = std::make_shared<Listener>(std::move(listener));
    listeners.push_back(added);
    return Hold([added] {
        std::lock_guard lock(mutex);
        std::erase(listeners, added);
    });
}
