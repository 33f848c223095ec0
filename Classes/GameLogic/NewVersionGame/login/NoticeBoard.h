#pragma once
#include <vector>

#include "data/TextRows.h"
#include "engine/base/Object.h"
#include "engine/ui/ScrollView.h"

// One box for each notice, the first one on top. Rows of a notice follow each other.
void fillNoticeBoard(engine::ScrollView* board, const std::vector<GAMEPLACARD_DATA>& rows);

// Fetches the table of notices, which stays for the rest of the run also when nobody waits for it any more.
void downloadNotices(engine::Handler<> arrived);
