#pragma once

// The field's columns, from left to right, as strays walk through them.
namespace Battle {

constexpr int SightColumn = 2;  // strays come into view
constexpr int FirstColumn = 3;  // the fight begins; nobody is pushed back beyond it
constexpr int FrontColumn = 4;  // pairs stand from here
constexpr int LastColumn = 9;   // to here
constexpr int WaitColumn = 10;  // strays rest before the tree, and can still be fought
constexpr int TreeColumn = 11;

// Units can be reached there.
constexpr bool IsFightColumn(int column) {
    return column >= FirstColumn && column <= WaitColumn;
}

}  // namespace Battle
