#pragma once

// An office that has tried the program out begins in earnest: what is deleted goes whole or not at all, after
// the module windows have closed. Addresses, settings and numbers always stay.

/// Asks, then deletes all documents with their texts, payments and plans.
void Vorgaenge_zuruecksetzen();
/// Asks, then deletes them together with the article master and the price list.
void Alles_zuruecksetzen();
