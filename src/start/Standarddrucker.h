#pragma once

/// Lets the user choose the printer that the computer prints on by itself.
void Standarddrucker_waehlen();
