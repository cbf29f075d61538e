#pragma once

// Begins the scene Crowd with so many enemies that run after one, a third as many shots and as many orbs.
void BeginCrowd(int enemies);
