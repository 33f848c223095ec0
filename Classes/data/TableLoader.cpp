/*
 * Turns the numbered table files into the rows kept in tables_ and the values worked out from them
 * in derived_. readIndex() must come first: it fills paths_, and readFile() finds only tables
 * listed there. readLoginTables() then runs load() for the types in LoginTables, where a row
 * passes readRow(), isPossible(), prepare() and keep() in that order and drops out if it lacks its
 * key or is impossible. readNotices() returns its rows instead of keeping them.
 */
#include "data/TableLoader.h"

#include <charconv>
#include <limits>

#include "data/TableFile.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* tableFolder = "xmls/tables/";

std::string fileName(int table) { return "table" + std::to_string(table) + ".xml"; }

// The number of "table12"; 0 for any other name.
int tableNumber(const std::string& element) {
    constexpr size_t digits = 5;
    int number = 0;
    if (element.starts_with("table")) {
        std::from_chars(element.data() + digits, element.data() + element.size(), number);
    }
    // Writing the number out again and comparing refuses "table012" and "table12x", which
    // from_chars alone would take for 12.
    return number > 0 && element == "table" + std::to_string(number) ? number : 0;
}

template <class Row>
Row readRow(const std::string& name, int number, const RowCells& texts, bool& hasKey) {
    static constexpr auto columns = Row::template columns<Row>();
    Row row;
    hasKey = true;
    int damaged = 0;
    for (const auto& column : columns) {
        const char* text = texts[static_cast<size_t>(column.number)];
        // Only a missing cell is excused by `optional`; one that is there but can't be read still
        // counts as damage.
        if (text ? column.read(row, text) : column.optional) continue;
        // Only the first damaged column is named, which keeps it to one line in the log for a row.
        if (damaged == 0) damaged = column.number;
        if (cells::isKey<Row>(column)) hasKey = false;
    }
    if (damaged != 0) {
        LOG_WARNING("%s, row %d: data%d %s%s", name.c_str(), number, damaged,
                    texts[static_cast<size_t>(damaged)] ? "can't be read" : "is missing",
                    hasKey ? "" : "; left out");
    }
    return row;
}

}  // namespace

bool TableLoader::readIndex() {
    for (const std::string& searchFolder : engine::files::searchPaths()) {
        const std::string folder = searchFolder + tableFolder;
        auto index = engine::files::readFile(folder + "tables_path.xml");
        if (!index) continue;
        // Numbers must rise through the whole index: of 3, 5, 4 the 4 is logged and not listed,
        // and so is a repeated 5.
        int last = 0;
        bool isIndex = readTableIndex(*index, "tables_path.xml", [&](int row, const std::string& element) {
            int number = tableNumber(element);
            if (number > last) {
                paths_[number] = folder + fileName(number);
                last = number;
            } else {
                LOG_WARNING("tables_path.xml, row %d: %s is no table or out of order", row, element.c_str());
            }
        });
        // The first folder with a readable index wins. A refused index has handed on no element,
        // so it leaves nothing in paths_ for the next folder.
        if (isIndex) return true;
    }
    return false;
}

std::optional<std::string> TableLoader::readFile(int table) {
    auto path = paths_.find(table);
    std::optional<std::string> content;
    if (path != paths_.end()) {
        content = engine::files::readFile(path->second);
        // An update may bring the index with the new tables only.
        if (!content) content = engine::files::read(tableFolder + fileName(table));
    }
    if (!content) LOG_WARNING("%s is missing", fileName(table).c_str());
    return content;
}

void TableLoader::readLoginTables() {
    // prepare() appends to this list, so without clearing it a second read would hold each
    // purchase twice.
    derived_.beastPurchases.clear();
    LoginTables::forEach([this]<class Row>() { load<Row>(); });
}

template <class Row>
void TableLoader::load() {
    const auto xml = readFile(Row::table);
    // Without a file the rows of an earlier read stay as they are.
    if (!xml) return;
    const std::string name = fileName(Row::table);
    int index = 0;
    bool isTable = readTable(*xml, name, [&](int number, const RowCells& texts) {
        bool hasKey;
        Row row = readRow<Row>(name, number, texts, hasKey);
        if (!hasKey) return;
        if (!isPossible(row)) return LOG_WARNING("%s, row %d is impossible; left out", name.c_str(), number);
        // Must come before keep(), which moves the row away, and after isPossible(), so that a
        // refused row leaves no trace in derived_.
        prepare(row);
        // Only kept rows advance the index, so a row left out makes no gap in a table without
        // keys.
        keep(std::move(row), index++);
    });
    if (isTable) LOG_INFO("load XML file %s success", paths_[Row::table].c_str());
}

// A second login writes its rows over those of the first, since screens and stores still point to them.
template <class Row>
void TableLoader::keep(Row&& row, int index) {
    Rows<Row>& rows = tables_.all<Row>();
    if constexpr (requires { Row::hasOwnStore; }) {
        // With a store in place the row goes there at once; until then it waits in the list.
        if (rows.store) {
            rows.store(row);
        } else {
            rows.waiting.push_back(std::move(row));
        }
    } else if constexpr (requires { Row::sharesKeys; }) {
        int key = row.*Row::key;
        // Only the first row of a key sets the position; later ones go on from the stored
        // iterator, which a multimap's insertions leave valid. If there is no box of key 3 yet, it
        // points behind the place for 3 and new boxes go in before it, in file order. If there are
        // old ones, it starts at the first, overwrites one after the other and adds what goes
        // beyond them.
        auto& next = nextBoxes_.try_emplace(key, rows.lower_bound(key)).first->second;
        if (next != rows.end() && next->first == key) {
            (next++)->second = std::move(row);
        } else {
            rows.emplace_hint(next, key, std::move(row));
        }
    } else if constexpr (requires { Row::key; }) {
        auto& place = rows[row.*Row::key];
        place = std::move(row);
    } else if (static_cast<size_t>(index) < rows.size()) {
        rows[static_cast<size_t>(index)] = std::move(row);
    } else {
        rows.push_back(std::move(row));
    }
}

// Screens make something for each stage from the first to the last. A chapter that is still to come may have
// 0 for both.
bool TableLoader::isPossible(const NEWMAP_DATA& row) {
    constexpr int mostStages = 1000;
    // The order matters: once 0 <= data4 <= data5 holds, the subtraction can't overflow. Stages 1
    // to 1000 pass, 1 to 1001 don't. The last limit leaves room for a loop to count one past
    // data5.
    return 0 <= row.data4 && row.data4 <= row.data5 && row.data5 - row.data4 < mostStages &&
           row.data5 < std::numeric_limits<int>::max();
}

// 0 stands for no stage.
bool TableLoader::isPossible(const FLIGHTLEVEL_CONF& row) { return row.data1 != 0; }

void TableLoader::prepare(MSG_CMD& row) { derived_.commandsByRequest[row.data4] = row; }

void TableLoader::prepare(VItemData& row) { derived_.itemTypes[row.itemId] = row.itemType; }

void TableLoader::prepare(RuseSkillNew& row) { derived_.beastPurchases.push_back(row.data17); }

void TableLoader::prepare(GenStation& row) {
    // The row is fresh from the file each time, so the shift doesn't add up over several reads.
    for (engine::Vec2& point : row.points) point.x -= 450;
}

void TableLoader::prepare(SooildStation& row) {
    for (engine::Vec2& point : row.points) point = point - engine::Vec2{200, 200};
}

// The fifth stage closes a difficulty: its item, all rewards since the last one, the strength it advises and
// the reward of the first stage.
void TableLoader::prepare(FourMatrixInfo& row) {
    ItemCount reward;
    cells::read(row.data11, reward);
    // The sum runs on from call to call, so the stages must come in file order with the fifth
    // last: rewards of 10, 20, 30, 40 and 50 give 150, with 10 as the first.
    beastRewards_ += reward.num;
    int stage = row.data1 % 10;
    if (stage == 1) firstBeastReward_ = reward.num;
    if (stage != 5) return;
    // 235 is beast 2, difficulty 3, stage 5 and goes to beastSums[1][3]. From 0 to 99 the beast
    // becomes -1, which the cast makes huge, so the comparison with size() catches it too.
    auto beast = static_cast<size_t>(row.data1 / 100 - 1),
         difficulty = static_cast<size_t>(row.data1 / 10 % 10);
    if (beast < derived_.beastSums.size() && difficulty < derived_.beastSums[0].size()) {
        derived_.beastSums[beast][difficulty] = {reward.itemId, static_cast<int>(beastRewards_), row.data17,
                                                 firstBeastReward_};
    } else {
        LOG_WARNING("%s: there is no difficulty of a beast for %d", fileName(row.table).c_str(), row.data1);
    }
    // Done for a refused number as well, or its rewards would be added to the next difficulty.
    beastRewards_ = 0;
}

std::vector<GAMEPLACARD_DATA> TableLoader::readNotices() {
    std::vector<GAMEPLACARD_DATA> notices;
    const int table = GAMEPLACARD_DATA::table;
    const auto xml = readFile(table);
    if (xml && readNotices(*xml, fileName(table), notices)) {
        LOG_INFO("load XML file %s success", paths_[table].c_str());
    }
    return notices;
}

bool TableLoader::readNotices(const std::string& xml, const std::string& name,
                              std::vector<GAMEPLACARD_DATA>& notices) {
    return readTable(xml, name, [&](int number, const RowCells& texts) {
        bool hasKey;
        // hasKey is ignored: these rows have no key, and even a damaged line stays in its place in
        // the notice.
        notices.push_back(readRow<GAMEPLACARD_DATA>(name, number, texts, hasKey));
    });
}
