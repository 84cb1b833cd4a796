#include "NeighbourTown.h"

#include "atelier/map/TownPlan.h"
#include "quarlo/tools/SafeFile.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/server/serverConfiguration.h"

#include <nlohmann/json.hpp>

#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;
using nlohmann::json;

json readJson(const fs::path& path) {
    std::ifstream file(path);
    return json::parse(file);
}

json buildTowns(const fs::path& source, const vandrel::GameTables& tables, vandrel::TableReport& report) {
    const atelier::TownPlan plan(readJson(source / "art/map/town.json"));
    const json startCity = readJson(source / "art/map/start_city.json");
    json towns = json::object();
    for (const auto& entry : fs::directory_iterator(source / "tools/townhall/neighbours")) {
        const std::string neighbour = entry.path().stem();
        const json houses = readJson(entry.path()).at("houses");
        towns[neighbour] = townhall::buildTown(neighbour, houses, startCity, plan, tables, report);
    }
    return towns;
}

}  // namespace

/// Writes what the town hall needs to know of the game's data: the configuration that it sends to every
/// player, its neighbours' towns, and the salt of checksums. Bad rows are told and left out.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("usage: townhall_tables SOURCE_FOLDER OUTPUT_FILE\n", stderr);
        return 2;
    }
    try {
        const fs::path source = arguments[1];
        vandrel::TableReport report;
        const vandrel::GameTables tables = vandrel::loadGameTables(source / "data", report);
        const json output = {
            {"salt", quarlo::SafeFile::salt},
            {"configuration", vandrel::composeServerConfiguration(source / "data/server", tables, report)},
            {"towns", buildTowns(source, tables, report)},
        };
        for (const vandrel::TableProblem& problem : report) {
            std::fprintf(stderr, "%s\n", vandrel::describe(problem).c_str());
        }
        std::ofstream file(arguments[2], std::ios::binary);
        file << output.dump() << std::flush;
        if (!file) throw std::runtime_error(std::string(arguments[2]) + " cannot be written");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The town hall's tables: %s\n", error.what());
        return 1;
    }
}
