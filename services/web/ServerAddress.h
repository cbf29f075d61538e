#pragma once
#include "engine/device/Http.h"

// Returns the address of the game's server, such as "https://play.example.org". If the settings contain no address, the
// first call starts a built-in server on this device, whose database is in the profile's folder.
std::string GetServerAddress();
// Returns the API key that every call to the server sends. The built-in server has a random key, so that other programs
// on this device cannot use it.
std::string GetServerApiKey();
// Whether the game uses its built-in server, so that no data leaves this device.
bool UsesBuiltInServer();
// Whether the server runs on this device, so that the game can reach it without a network connection.
bool IsServerOnThisDevice();
// Whether the game uses a server on another device. Also returns true while a test script runs, because the built-in
// server then simulates such a server.
bool UsesRemoteServer();

// Sends a request to the server. While a test script runs, its simulated time stops until the response arrives, so that
// the script always has the same result.
Task<HttpResponse> SendServerRequest(HttpRequest request);
