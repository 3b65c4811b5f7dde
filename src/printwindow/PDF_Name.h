#pragma once

#include "parts/Planungslisten.h"
#include "printwindow/Druckauftrag.h"

/// The file name proposed for a job, after its last document: "R_000017_Müller".
QString PDF_Name(const Druckauftrag& auftrag);
QString PDF_Name(const Planungsauftrag& auftrag);
