#pragma once
#include "framework/storage/SaveService.h"

// Keeps texts in the device's preferences.
class PlayerPrefsSaver : public ISaver {
public:
    using ISaver::ISaver;
    bool Save(const std::string& key, const std::string& text) override;
    std::string Load(const std::string& key) override;
    bool Exists(const std::string& key) override;
};

// Keeps each text in a file of its own, as the first versions did.
class IOSaver : public ISaver {
public:
    using ISaver::ISaver;
    bool Save(const std::string& key, const std::string& text) override;
    std::string Load(const std::string& key) override;
    bool Exists(const std::string& key) override;
};
