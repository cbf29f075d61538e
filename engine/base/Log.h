#pragma once
#include <functional>
#include <string>

// One line for whoever looks after the game. Never a secret: players can switch the log on.
void Log(const std::string& line);
// Something that should not happen, though the game goes on.
void LogError(const std::string& line);

enum class LogKind { Note, Error };
// Whether lines are printed. Listeners hear them either way.
void SetLogging(bool on);
// Calls back for each line, until the program ends.
void OnLogLine(std::function<void(LogKind, const std::string&)> listener);
