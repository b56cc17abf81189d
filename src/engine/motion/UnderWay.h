#pragma once

#include <vector>

// Movements that will come to an end by themselves: what loops, is paused or stands still with the game's
// time is not among them. Tests wait for these.
namespace engine {

class Node;

std::vector<const Node*> NodesOfTweensUnderWay();  // null for a tween of no node
std::vector<const Node*> NodesOfClipsUnderWay();

}  // namespace engine
