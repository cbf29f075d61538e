#pragma once

// Prints the missing terms of all languages whose translation is incomplete. These are not errors.
void PrintMissingTranslations();
