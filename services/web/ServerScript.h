#pragma once

// What a test script simulates between the game and its server.
struct SimulatedConnection {
    bool IsOff = false;        // nothing answers at the server's address
    bool IsSilent = false;     // the connection succeeds, but there is no response
    bool IsUntrusted = false;  // the server has an untrusted certificate
};

// Returns the connection that the current test script has set. Without a script, nothing is simulated.
const SimulatedConnection& GetSimulatedConnection();
