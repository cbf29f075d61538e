#pragma once

// What earlier versions stored otherwise. It is rewritten as soon as it is loaded, from this device or from a cloud
// copy, so that no rule has to know of it.
namespace EarlierVersions {

// All records are loaded, and none has been used yet.
void Rewrite();

}  // namespace EarlierVersions
