#pragma once

/// Writes what has happened in a sample office, day by day, with the functions that its staff use:
/// quotations, orders, invoices, payments. The office's file "Vorgaenge.tsv" tells the steps (see
/// sample/README.md) and is gone afterwards; without one nothing happens.
void Vorgaenge_nachspielen();
