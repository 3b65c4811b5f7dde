#pragma once

#include "printwindow/Druckauftrag.h"

/// The file name proposed for a job, after its last document: "R_000017_Müller".
QString PDF_Name(const Druckauftrag& auftrag);
