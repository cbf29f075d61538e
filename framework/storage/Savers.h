#pragma once
#include "framework/storage/SaveService.h"

// Stores strings in the device's preferences.
class PlayerPrefsSaver : public ISaver {
public:
    using ISaver::ISaver;
    bool Save(const std::string& key, const std::string& text) override;
    std::string Load(const std::string& key) override;
    bool Exists(const std::string& key) override;
};

// Stores each string in its own file, like the first versions of the game.
class IOSaver : public ISaver {
public:
    using ISaver::ISaver;
    bool Save(const std::string& key, const std::string& text) override;
    std::string Load(const std::string& key) override;
    bool Exists(const std::string& key) override;
};
