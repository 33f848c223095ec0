#pragma once
#include <array>
#include <functional>
#include <string>

// The cells of one row by the number in their name: cells[3] is the text of "data3", null when there is none.
using RowCells = std::array<const char*, 32>;

// Hands on every row of a table, numbered from 1: the root's first child "data" and all that follow it.
// False, with nothing handed on, when the text is no table; `name` stands for it in the log.
bool readTable(const std::string& xml, const std::string& name,
               const std::function<void(int row, const RowCells& cells)>& onRow);

// The same for the index: the names of the elements inside each row.
bool readTableIndex(const std::string& xml, const std::string& name,
                    const std::function<void(int row, const std::string& element)>& onElement);
