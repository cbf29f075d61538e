#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace {
bool printing = true;
std::recursive_mutex mutex;  // worker threads log too, and a listener may log itself
std::vector<std::function<void(LogKind, const std::string&)>> listeners;

void Write(LogKind kind, const std::string& line) {
    std::lock_guard lock(mutex);
    if (printing) std::fprintf(stderr, "%s%s\n", kind == LogKind::Error ? "error: " : "", line.c_str());
    for (size_t i = 0; i < listeners.size(); i++) listeners[i](kind, line);
}
}  // namespace

void Log(const std::string& line) { Write(LogKind::Note, line); }
void LogError(const std::string& line) { Write(LogKind::Error, line); }
void SetLogging(bool on) { printing = on; }
void OnLogLine(std::function<void(LogKind, const std::string&)> listener) {
    std::lock_guard lock(mutex);
    listeners.push_back(std::move(listener));
}
