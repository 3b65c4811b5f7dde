#pragma once

class Window;

/// Logging out, a SIGTERM, Ctrl+C in the terminal or closing it asks the windows what closing them asks; who
/// wants to stay cancels it. `start` is the window that closes the others.
void Sitzungsende_beachten(const Window* start);
