/*
 * Checks the game's tables and gathers what is wrong as faults, each tied to a row, instead of
 * stopping at the first. For each table the sequence of keys is checked, then each cell against
 * the pattern of its column; a cell check throws, and checkTables turns that into a fault with the
 * column's name. Rules that span several cells or tables run only if there are no faults by then,
 * because they convert and look up values without checking them again.
 */
#include "TableChecks.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "Formula.h"

namespace {

// There is always at least one piece: empty text gives one empty piece, and "1,,2" gives three
// with an empty one in the middle. Callers that compare counts rely on this.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> pieces{""};
    for (char letter : text) {
        if (letter == separator) {
            pieces.emplace_back();
        } else {
            pieces.back() += letter;
        }
    }
    return pieces;
}

// A lone minus is no number. The limit of 11 characters keeps each accepted text within the long
// long used for ranges.
bool isNumber(const std::string& text) {
    size_t start = text.starts_with('-') ? 1 : 0;
    return text.size() > start && text.size() < 12 &&
           text.find_first_not_of("0123456789", start) == std::string::npos;
}

// The message is built to read on from the quoted cell, as in "x" is no number, so `wanted` has to
// fit after "is".
[[noreturn]] void refuse(const std::string& text, const std::string& wanted) {
    throw std::runtime_error("\"" + text + "\" is " + wanted);
}

// Leading zeros are not needed: "9:30:00" and "9:5:0" both pass, while "24:00:00" fails at its
// first part.
bool isTime(const std::string& text) {
    std::vector<std::string> parts = split(text, ':');
    static constexpr int most[] = {23, 59, 59};
    if (parts.size() != 3) return false;
    for (size_t i = 0; i < 3; ++i) {
        if (!isNumber(parts[i]) || std::stoi(parts[i]) < 0 || std::stoi(parts[i]) > most[i]) return false;
    }
    return true;
}

// Holds one cell's row against the pattern language of the columns. Commas separate entries,
// underscores the pieces of an entry, "|" stands between alternatives and "&" joins tables that
// must all have the key. A "?" at the end also lets empty or zero cells pass, and a last entry
// ".." repeats the one before it. Commas and underscores are split first, so no table name or
// formula inside a pattern can contain them.
class CellCheck {
  public:
    CellCheck(TableSources& sources, SourceTable& table, SourceRow& row)
        : sources_(sources), table_(table), row_(row) {}

    void check(const TableColumn& column) {
        const std::string& text = sources_.value(table_, row_, column.number);
        // Only a column marked optional may skip both the pattern and the loader's own test.
        if (column.isOptional && text.empty()) return;
        checkPattern(column, text);
        if (!column.loaderAccepts(text)) refuse(text, "not what the loader reads");
    }

  private:
    void checkPattern(const TableColumn& column, const std::string& text) {
        if (column.isNumber && !isNumber(text)) refuse(text, "no number");

        std::string pattern = column.check;
        if (pattern.ends_with('?')) {
            // Empty text passes here too, as do "0" and "0_0": nothing in them is other than 0 or
            // underscore.
            if (text.find_first_not_of("0_") == std::string::npos) return;
            pattern.pop_back();
        }
        if (pattern.empty()) return;
        // A pattern without comma or underscore takes the cell whole, so a "text" column can hold
        // commas and underscores of its own.
        if (pattern.find_first_of(",_") == std::string::npos) return checkPiece(text, pattern, "");

        std::vector<std::string> patterns = split(pattern, ','), entries = split(text, ',');
        // The pattern "items_#,.." against "3_1,4_2,5_1" becomes three times "items_#". The larger
        // of both sizes is taken so that a cell shorter than the written entries still fails the
        // comparison of lengths.
        if (patterns.back() == "..") {
            patterns.pop_back();
            patterns.resize(std::max(patterns.size(), entries.size()), patterns.back());
        }
        if (patterns.size() != entries.size()) refuse(text, "not as long as " + pattern);
        for (size_t i = 0; i < entries.size(); ++i) checkEntry(entries[i], patterns[i]);
    }

    void checkEntry(const std::string& text, const std::string& pattern) {
        std::vector<std::string> patterns = split(pattern, '_'), pieces = split(text, '_');
        if (patterns.size() != pieces.size()) refuse(text, "not of the form " + pattern);
        for (size_t i = 0; i < pieces.size(); ++i) {
            // The piece before goes along because "goods" depends on it; the first piece has none.
            checkPiece(pieces[i], patterns[i], i > 0 ? pieces[i - 1] : "");
        }
    }

    // The order of the cases matters: "|" is split off before anything else is recognised. What
    // stands left of a bar is only looked up as a table, so words like # or a range work only
    // after the last bar. "items|0..0" thus accepts a key of items or 0.
    void checkPiece(const std::string& text, const std::string& pattern, const std::string& before) {
        if (size_t bar = pattern.find('|'); bar != std::string::npos) {
            bool isKey = sources_.hasKey(pattern.substr(0, bar), text);
            if (!isKey) checkPiece(text, pattern.substr(bar + 1), before);
        } else if (pattern == "#") {
            if (!isNumber(text)) refuse(text, "no number");
        } else if (pattern == "text") {
            if (text.empty()) refuse(text, "missing");
        } else if (pattern == "time") {
            if (!isTime(text)) refuse(text, "no time of day like 9:30:00");
        } else if (pattern == "goods") {
            // The preceding piece chooses the table: under "#_goods", "1_305" needs item 305 and
            // "2_7" needs general 7.
            checkPiece(text, before == "1" ? "items" : "generals", "");
        } else if (size_t dots = pattern.find(".."); dots != std::string::npos) {
            // stoll stops at the first dot, so "1..20" yields 1 here and 20 from the text behind
            // the dots. Both ends are allowed.
            if (!isNumber(text) || std::stoll(text) < std::stoll(pattern) ||
                std::stoll(text) > std::stoll(pattern.substr(dots + 2))) {
                refuse(text, "outside " + pattern);
            }
        } else {
            for (const std::string& name : split(pattern, '&')) checkReference(text, name);
        }
    }

    void checkReference(const std::string& text, const std::string& name) {
        // A formula is filled with values from the same row, and the cell must equal the result
        // exactly. A column name that the table does not define throws at `at` and so becomes a
        // fault of this cell.
        if (name.starts_with("$(")) {
            std::string wanted = fillFormulas(name, [&](std::string_view column) {
                return sources_.value(table_, row_, table_.definition.names.at(std::string(column)).front());
            });
            if (text != wanted) refuse(text, "not " + wanted);
        } else if (!sources_.hasKey(name, text)) {
            refuse(text, "no key of " + name);
        }
    }

    TableSources& sources_;
    SourceTable& table_;
    SourceRow& row_;
};

void checkKeys(TableSources& sources, SourceTable& table) {
    const TableDefinition& wanted = table.definition;
    if (!wanted.firstKey || table.rows.empty()) return;
    std::set<int> keys;
    // A key that is no number counts as one below the first key. The set sorts it to the front,
    // where it is reported as too low.
    for (const auto& [key, index] : table.byKey)
        keys.insert(isNumber(key) ? std::stoi(key) : *wanted.firstKey - 1);
    int next = *wanted.firstKey;
    for (int key : keys) {
        // With a first key of 1, the keys 1, 2, 4 stop at 4 and report 3 as missing, while 0, 1, 2
        // report 0 as too low. The fault is tied to the row of the first entry in byKey, not to
        // the row of the odd key, so the message has to name the key.
        if (key != next) {
            SourceRow& row = table.rows[table.byKey.begin()->second];
            sources.fault(row, table,
                          "keys count from " + std::to_string(*wanted.firstKey) + " without gaps, but " +
                              std::to_string(std::min(key, next)) + " is " +
                              (key < next ? "too low" : "missing"));
            return;
        }
        ++next;
    }
    // After the loop, next - 1 is the highest key. Going beyond lastKey is always a fault; falling
    // short is one only where needsLastKey is set.
    if (wanted.lastKey &&
        (next - 1 > *wanted.lastKey || (wanted.needsLastKey && next - 1 < *wanted.lastKey))) {
        sources.fault(
            table.rows.back(), table,
            "the last key is " + std::to_string(next - 1) + ", not " + std::to_string(*wanted.lastKey));
    }
}

// ---- What no single cell can tell.

int number(TableSources& sources, SourceTable& table, SourceRow& row, const char* column) {
    // stoi throws on text that is no number and nothing around these checks catches it, so they
    // depend on the cell checks having passed.
    return std::stoi(sources.value(table, row, table.definition.names.at(column).front()));
}

void checkChapters(TableSources& sources) {
    SourceTable& chapters = *sources.table("chapters");
    for (SourceRow& row : chapters.rows) {
        int first = number(sources, chapters, row, "first"), last = number(sources, chapters, row, "last");
        if (last < first || last - first >= 20)
            sources.fault(row, chapters, "a map has room for 1 to 20 stages");
        // The second limit keeps a chapter with a far too high last stage from reporting more than
        // 20 missing ones.
        for (int stage = first; stage <= last && stage < first + 20; ++stage) {
            if (!sources.hasKey("stages", std::to_string(stage))) {
                sources.fault(row, chapters, "stage " + std::to_string(stage) + " is missing");
            }
        }
        // For a first stage of 1203, 1203 / 100 is 12 and its last digit 2 is the difficulty.
        if (first / 100 % 10 != number(sources, chapters, row, "difficulty")) {
            sources.fault(row, chapters, "the hundreds of a stage id are its difficulty");
        }
    }
}

// An enemy's place is found by its id, and lists of enemies end at the first 0.
void checkArmy(TableSources& sources, SourceTable& stages, SourceRow& row) {
    std::set<std::string> met;
    bool isOver = false;
    for (int column : stages.definition.names.at("monsters")) {
        const std::string& id = sources.value(stages, row, column);
        if (id == "0") {
            // Zeros are never put into met, so any number of them may end the list. In 5, 0, 7 the
            // 7 is the fault.
            isOver = true;
        } else if (isOver || !met.insert(id).second) {
            sources.fault(row, stages, "monster " + id + (isOver ? " stands after a 0" : " stands twice"));
        }
    }
}

// The comma put in front lets the first entry match like the others. Comma and underscore around
// the id keep item 12 from being found in "112_1" or "123_1".
bool givesItem(const std::string& rewards, const std::string& item) {
    return ("," + rewards).find("," + item + "_") != std::string::npos;
}

void checkStages(TableSources& sources) {
    SourceTable& stages = *sources.table("stages");
    for (SourceRow& row : stages.rows) {
        const std::string& id = sources.value(stages, row, stages.definition.keyColumn);
        if (!sources.hasKey("sites", id)) sources.fault(row, stages, "no row of sites for " + id);
        checkArmy(sources, stages, row);
    }
    SourceTable& items = *sources.table("items");
    for (SourceRow& row : items.rows) {
        const std::string& places = sources.value(items, row, items.definition.names.at("stages").front());
        if (places.empty()) continue;
        const std::string& item = sources.value(items, row, items.definition.keyColumn);
        for (const std::string& stage : split(places, ',')) {
            // `at` throws for an unknown stage, so this column has to be held to keys of stages by
            // its cell pattern.
            SourceRow& source = stages.rows[stages.byKey.at(stage)];
            if (!givesItem(sources.value(stages, source, stages.definition.names.at("rewards").front()),
                           item))
                sources.fault(row, items, "stage " + stage + " does not give it");
        }
    }
}

// A general that a player can start with needs armies for the first battle.
void checkFirstGenerals(TableSources& sources) {
    SourceTable& settings = *sources.table("settings");
    for (SourceRow& row : settings.rows) {
        const std::string& name = sources.value(settings, row, settings.definition.keyColumn);
        const std::string& general =
            sources.value(settings, row, settings.definition.names.at("value").front());
        // Matching only the start of the key covers all settings that share it, whatever follows;
        // the spelling must be the same as in the table.
        if (name.starts_with("first_generral_id_") && !sources.hasKey("firstBattle", general))
            sources.fault(row, settings, "firstBattle has no armies for general " + general);
    }
}

// The page of a soul lists the stages that surely give it, if the general says that there are any.
void checkSouls(TableSources& sources) {
    SourceTable &generals = *sources.table("generals"), &stages = *sources.table("stages");
    std::set<std::string> dropped;
    for (SourceRow& row : stages.rows) {
        const std::string& souls = sources.value(stages, row, stages.definition.names.at("souls").front());
        for (const std::string& entry : split(souls, ',')) {
            // Of "7_10000,8_2500" only general 7 is kept, as only an entry ending in _10000 counts
            // as sure.
            if (entry.ends_with("_10000")) dropped.insert(entry.substr(0, entry.find('_')));
        }
    }
    for (SourceRow& row : generals.rows) {
        const std::string& id = sources.value(generals, row, generals.definition.keyColumn);
        // Compares in both directions: a general marked 1 without such a stage is a fault, and so
        // is one with a stage but another mark.
        if ((number(sources, generals, row, "dropped") == 1) != dropped.contains(id))
            sources.fault(row, generals,
                          dropped.contains(id) ? "a stage gives its souls, but dropped is 0"
                                               : "no stage surely gives its souls");
    }
}

// The loader sums up a difficulty when it meets its fifth stage.
void checkBeastStages(TableSources& sources) {
    SourceTable& stages = *sources.table("beastStages");
    for (SourceRow& row : stages.rows) {
        int id = number(sources, stages, row, "id"), stage = id % 10;
        // An id is made of beast, difficulty and stage: 213 is beast 2, difficulty 1, stage 3. Its
        // fifth stage is 213 - 3 + 5 = 215, which is looked up only for ids inside the grid.
        bool inGrid = id / 100 >= 1 && id / 100 <= 4 && id / 10 % 10 <= 3 && stage >= 1 && stage <= 5;
        if (!inGrid) sources.fault(row, stages, "ids are beast 1 to 4, difficulty 0 to 3, stage 1 to 5");
        if (inGrid && !sources.hasKey("beastStages", std::to_string(id - stage + 5))) {
            sources.fault(row, stages, "its difficulty has no stage 5");
        }
    }
}

void checkVipPurchases(TableSources& sources) {
    SourceTable& vip = *sources.table("vip");
    if (sources.table("ruses")->rows.size() < vip.rows.size()) {
        // Having more rows than ruses means that vip has at least one, so back() is valid.
        sources.fault(vip.rows.back(), vip, "ruses needs a row for each VIP level");
    }
}

}  // namespace

void checkTables(TableSources& sources) {
    for (SourceTable& table : sources.tables) {
        checkKeys(sources, table);
        for (SourceRow& row : table.rows) {
            for (const auto& [columnNumber, column] : table.definition.columns) {
                // Catching per cell lets the remaining cells be checked and reported in the same
                // run.
                try {
                    CellCheck(sources, table, row).check(column);
                } catch (const std::exception& error) {
                    // The number serves as the name unless the definition has a better one for
                    // this column, that is, one not starting with "data".
                    std::string name = "data" + std::to_string(columnNumber);
                    for (const auto& [other, numbers] : table.definition.names) {
                        if (std::ranges::count(numbers, columnNumber) && !other.starts_with("data"))
                            name = other;
                    }
                    sources.fault(row, table, name + ": " + error.what());
                }
            }
        }
    }
    if (!sources.faults.empty()) return;  // the rest relies on sound cells
    checkChapters(sources);
    checkStages(sources);
    checkFirstGenerals(sources);
    checkSouls(sources);
    checkBeastStages(sources);
    checkVipPurchases(sources);
}
