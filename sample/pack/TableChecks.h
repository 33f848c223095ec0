#pragma once
#include "TableSources.h"

// Every cell against its column's check, and what tables promise each other. Faults go to sources.faults.
void checkTables(TableSources& sources);
