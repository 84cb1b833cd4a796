#include "NeighbourTown.h"

#include "artContract.h"
#include "atelier/map/TownPlan.h"
#include "atelier/recipes/readRecipe.h"
#include "quarlo/tools/SafeFile.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/server/serverConfiguration.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

namespace {

namespace fs = std::filesystem;
using atelier::readRecipe;
using nlohmann::json;

json buildTowns(const fs::path& source, const vandrel::GameTables& tables, vandrel::TableReport& report) {
    const atelier::TownPlan plan(readRecipe(source / "art/map/town.json"));
    const json startCity = readRecipe(source / "art/map/start_city.json");
    townhall::checkStartCity(startCity, plan, tables, report);
    json towns = json::object();
    for (const auto& entry : fs::directory_iterator(source / "tools/townhall/neighbours")) {
        const std::string neighbour = entry.path().stem();
        const json houses = readRecipe(entry.path()).at("houses");
        towns[neighbour] = townhall::buildTown(neighbour, houses, startCity, plan, tables, report);
    }
    return towns;
}

void tell(const vandrel::TableReport& report) {
    for (const vandrel::TableProblem& problem : report)
        std::fprintf(stderr, "%s\n", vandrel::describe(problem).c_str());
}

void write(const fs::path& path, const std::string& content) {
    std::ofstream file(path, std::ios::binary);
    file << content << std::flush;
    if (!file) throw std::runtime_error(path.string() + " cannot be written");
}

}  // namespace

/// Writes what the town hall needs to know of the game's data: the configuration that it sends to every
/// player, its neighbours' towns, and the salt of checksums. Tells what is wrong in the data and leaves it
/// out; a file that can't be read ends the build. While mistakes are left, OUTPUT_FILE.checked is missing,
/// and every build tells them again.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("usage: townhall_tables SOURCE_FOLDER OUTPUT_FILE\n", stderr);
        return 2;
    }
    try {
        const fs::path source = arguments[1], checked = arguments[2] + std::string(".checked");
        fs::remove(checked);
        vandrel::TableReport report;
        const vandrel::GameTables tables = vandrel::loadGameTables(source / "data", report);
        json output = {
            {"salt", quarlo::SafeFile::salt},
            {"configuration", vandrel::composeServerConfiguration(source / "data/server", tables, report)}};
        vandrel::keepCauses(report);
        if (std::ranges::any_of(report, &vandrel::TableProblem::costsFile)) {
            tell(report);
            return 1;
        }
        for (const auto& entry : fs::recursive_directory_iterator(source / "data")) {
            // Of two rows with one name the game would take the second.
            if (entry.path().extension() == ".json") (void)readRecipe(entry.path());
        }
        output["towns"] = buildTowns(source, tables, report);
        townhall::compareWithArt(tables, source / "art/contract", report);
        vandrel::keepCauses(report);
        tell(report);
        write(arguments[2], output.dump());
        if (report.empty()) write(checked, "");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
