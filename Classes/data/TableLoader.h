#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/KeptRows.h"

// Reads the table files once, from the index to the last row. What is damaged costs one line in the log for
// each file or row and reads as nothing, 0 or an empty text; a row that is impossible or without
// its key is left out.
class TableLoader {
  public:
    TableLoader(KeptRows& tables, DerivedRows& derived) : tables_(tables), derived_(derived) {}

    // Where the tables lie. False when no search folder has a readable index.
    bool readIndex();
    void readLoginTables();
    std::vector<GAMEPLACARD_DATA> readNotices();

    static bool readNotices(const std::string& xml, const std::string& name,
                            std::vector<GAMEPLACARD_DATA>& notices);

  private:
    std::optional<std::string> readFile(int table);
    template <class Row>
    void load();
    template <class Row>
    void keep(Row&& row, int index);

    // Screens rely on this; of most tables they take any row.
    template <class Row>
    static bool isPossible(const Row&) {
        return true;
    }
    static bool isPossible(const NEWMAP_DATA& row);
    static bool isPossible(const FLIGHTLEVEL_CONF& row);

    // What single tables need besides; most need nothing.
    template <class Row>
    void prepare(Row&) {}
    void prepare(MSG_CMD& row);
    void prepare(VItemData& row);
    void prepare(RuseSkillNew& row);
    void prepare(GenStation& row);
    void prepare(SooildStation& row);
    void prepare(FourMatrixInfo& row);

    KeptRows& tables_;
    DerivedRows& derived_;
    std::map<int, std::string> paths_;                                // by table number
    std::map<int, std::multimap<int, TownBox>::iterator> nextBoxes_;  // by key
    long long beastRewards_ = 0;                                      // since the last difficulty
    int firstBeastReward_ = 0;
};
