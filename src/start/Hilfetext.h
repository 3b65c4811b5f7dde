#pragma once

#include "platform/files/IniFile.h"

/// What the program's help file tells of a setting: the lines with ";" below each key that begins with its
/// name, from the section's heading to the end of the file.
QString Hilfetext(const IniFile& hilfe, const QString& schluessel, const QString& abschnitt);
