/*
 * Loads the game tables, composes the server's configuration from them and writes it to a file.
 * One report collects the problems of both steps; they are printed, but the file is written all
 * the same. The result is 2 for wrong usage, 1 for a problem or a failed write, otherwise 0.
 */
#include "vandrel/config/GameTables.h"
#include "vandrel/config/serverConfiguration.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

/// Writes the configuration that the town server sends to every player.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("usage: server_configuration DATA_FOLDER OUTPUT_FILE\n", stderr);
        return 2;
    }
    const std::filesystem::path data = arguments[1], output = arguments[2];

    vandrel::TableReport report;
    const vandrel::GameTables tables = vandrel::loadGameTables(data, report);
    const pelk::Json configuration = vandrel::composeServerConfiguration(data / "server", tables, report);
    for (const vandrel::TableProblem& problem : report) {
        std::fprintf(stderr, "%s\n", vandrel::describe(problem).c_str());
    }

    if (output.has_parent_path()) std::filesystem::create_directories(output.parent_path());
    std::ofstream file(output, std::ios::binary);
    // Flushed before the check, so that an error in the last write is noticed too.
    file << configuration.dump() << std::flush;
    if (!file) {
        std::fprintf(stderr, "%s cannot be written\n", output.c_str());
        return 1;
    }
    return report.empty() ? 0 : 1;
}
