#pragma once

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "pelk/base/guard.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/log/Logger.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace quarlo {

/// What comes before what. An edge leads from one node to a later one; two of the same count twice.
template <class Node>
class Graph {
public:
    static constexpr const char* kClassName = "quarlo.tools.Graph";
    using Nodes = std::vector<Node>;

    /// Adds a node without edges from it; one that was there loses its own.
    void addNode(const Node& node) {
        _adjacencyList[node].clear();
        _edgeCount[node] = 0;
    }
    /// The targets of its edges; nullptr when there is no such node.
    [[nodiscard]] const Nodes* getNode(const Node& node) const { return pelk::findIn(_adjacencyList, node); }
    /// Removes a node that no edge enters: such edges would stay.
    void removeNode(const Node& node) {
        const auto found = _adjacencyList.find(node);
        if (found == _adjacencyList.end()) return;
        for (const Node& target : found->second) --_edgeCount[target];
        _adjacencyList.erase(found);
        _edgeCount.erase(node);
    }

    /// Both must be nodes.
    void addEdge(const Node& a, const Node& b) {
        if (!pelk::expect(getNode(a) && getNode(b), "an edge needs two nodes")) return;
        _adjacencyList[a].push_back(b);
        ++_edgeCount[b];
    }
    [[nodiscard]] bool getEdge(const Node& a, const Node& b) const {
        const Nodes* targets = getNode(a);
        return targets && pelk::contains(*targets, b);
    }
    void removeEdge(const Node& a, const Node& b) {
        const auto targets = _adjacencyList.find(a);
        if (targets == _adjacencyList.end() || !_edgeCount.contains(b)) {
            logger.warn("Theoretically this shouldnt happen. Please investigate:", a, b);
            return;
        }
        const auto edge = std::ranges::find(targets->second, b);
        if (edge == targets->second.end()) return;
        targets->second.erase(edge);
        --_edgeCount[b];
    }
    void removeAllEdges() {
        for (auto& [node, targets] : _adjacencyList) targets.clear();
        for (auto& [node, count] : _edgeCount) count = 0;
    }

    [[nodiscard]] bool doesNodeHaveIncomingEdges(const Node& node) const {
        const auto count = _edgeCount.find(node);
        return count != _edgeCount.end() && count->second > 0;
    }
    [[nodiscard]] bool doEdgesExist() const {
        return std::ranges::any_of(_adjacencyList, [](const auto& entry) { return !entry.second.empty(); });
    }
    [[nodiscard]] Nodes getNodes() const {
        Nodes nodes;
        for (const auto& [node, targets] : _adjacencyList) nodes.push_back(node);
        return nodes;
    }
    [[nodiscard]] const std::map<Node, Nodes>& getAdjacencyList() const { return _adjacencyList; }

    /// Puts the nodes into an order in which every edge points forwards; none when edges lead in a circle.
    /// Uses the edges up. `sorted` must live until the task has ended.
    [[nodiscard]] pelk::Task topologicalSort(Slicing multiframe, Nodes& sorted) {
        sorted.clear();
        Nodes free;
        for (const auto& [node, count] : _edgeCount) {
            if (count == 0) free.push_back(node);
        }
        yieldHelper().start(multiframe);
        while (!free.empty()) {
            co_await yieldHelper().yield(multiframe);
            const Node node = free.back();
            free.pop_back();
            sorted.push_back(node);
            while (!_adjacencyList[node].empty()) {
                co_await yieldHelper().yield(multiframe);
                Nodes& targets = _adjacencyList[node];
                const Node target = targets.front();
                targets.erase(targets.begin());
                // A node that was removed may have left edges to it behind.
                const auto count = _edgeCount.find(target);
                if (count != _edgeCount.end() && --count->second == 0) free.push_back(target);
            }
        }
        if (!doEdgesExist()) co_return;
        logger.error("A loop exists in self DAG");
        sorted.clear();
    }

    /// A line for each node with the targets of its edges.
    explicit operator std::string() const {
        std::string text;
        for (const auto& [node, targets] : _adjacencyList) {
            std::string line = textOf(node) + " ->   ";
            for (const Node& target : targets) line += textOf(target) + ", ";
            text += line.substr(0, line.size() - 2) + '\n';
        }
        return text;
    }

private:
    static inline constinit const Logger logger{kClassName};

    std::map<Node, Nodes> _adjacencyList;
    /// How many edges lead to each node.
    std::map<Node, int> _edgeCount;
};

}  // namespace quarlo
