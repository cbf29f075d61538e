#pragma once

// Begins a battle on the first map with so many enemies of all plain kinds, a third as many shots and as many orbs. The
// hero cannot be hurt, and nobody dies.
void BeginCrowd(int enemies);
