#pragma once
#include <string>

// Writes a self-signed certificate for the host and its private key to one file.
void WriteCertificate(const std::string& path, const char* host);
