/*
 * Bakes only what has changed. bake gathers the jobs of the areas, gives each a stamp made from
 * the program's code, the resolution classes and its inputs, and compares it with the ledger of
 * the last run. Jobs whose stamp or files don't match run in parallel and are noted in a new
 * ledger. When all are done, makersOf looks for clashes; it must come before the clean-up and the
 * writing of the ledger, since it tells which files stay and clears stamps.
 */
#include "atelier/bake/Bakery.h"

#include "atelier/bake/Parallel.h"
#include "atelier/bake/SourceHash.h"

#include <openssl/evp.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <iostream>
#include <map>
#include <mutex>
#include <set>

namespace atelier {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::json;

// A SHA-1 digest over parts that are added one by one. text() ends the digest, so it may be called
// only once, after the last add(). The object owns its OpenSSL context and frees it, hence no
// copies.
class Fingerprint {
public:
    Fingerprint() : _context(EVP_MD_CTX_new()) { EVP_DigestInit_ex(_context, EVP_sha1(), nullptr); }
    ~Fingerprint() { EVP_MD_CTX_free(_context); }
    Fingerprint(const Fingerprint&) = delete;
    Fingerprint& operator=(const Fingerprint&) = delete;

    void add(std::string_view part) {
        const size_t size = part.size();  // "ab" + "c" must differ from "a" + "bc"
        EVP_DigestUpdate(_context, &size, sizeof size);
        EVP_DigestUpdate(_context, part.data(), size);
    }

    std::string text() {
        unsigned char digest[EVP_MAX_MD_SIZE];
        unsigned size = 0;
        EVP_DigestFinal_ex(_context, digest, &size);
        std::string hex;
        // Two digits for each byte, the high half first: 167 becomes "a7".
        for (unsigned i = 0; i < size; ++i) {
            hex += "0123456789abcdef"[digest[i] >> 4];
            hex += "0123456789abcdef"[digest[i] & 15];
        }
        return hex;
    }

private:
    EVP_MD_CTX* _context;
};

// The path goes in even when nothing lies there, so a file that appears, vanishes or gets another
// name changes the stamp too.
void addInput(Fingerprint& fingerprint, const fs::path& input) {
    fingerprint.add(input.string());
    if (fs::is_regular_file(input)) fingerprint.add(readWhole(input));
    if (!fs::is_directory(input)) return;
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(input)) {
        if (entry.is_regular_file()) files.push_back(entry.path());
    }
    // The iterator promises no order, and another order would give another stamp for the same
    // files.
    std::sort(files.begin(), files.end());
    for (const fs::path& file : files) addInput(fingerprint, file);
}

// Everything that an area's pictures are drawn with.
std::string codeOf(const Area& area) {
    std::string hashes;
    for (const char* folder : {"draw", "people", "bake"}) hashes += sourceHash(folder);
    hashes += sourceHash(area.folder);
    for (const std::string& folder : area.shows) hashes += sourceHash(folder);
    return hashes;
}

std::string stampOf(const Job& job, const std::string& code, const std::vector<ResolutionClass>& classes) {
    Fingerprint fingerprint;
    fingerprint.add(code);
    // A run for other classes has other files to make, so the suffixes count as well.
    for (const ResolutionClass& resolution : classes) fingerprint.add(resolution.suffix);
    for (const fs::path& input : job.inputs) addInput(fingerprint, input);
    return fingerprint.text();
}

// What lies in the bundle: for each job the stamp it was baked with and its files.
struct Record {
    std::string stamp;
    std::vector<std::string> files;
};
using Ledger = std::map<std::string, Record>;

// A missing ledger, or one that isn't a JSON object, counts as empty: then no job is known, so all
// of them run, and no old file is removed.
Ledger readLedger(const fs::path& file) {
    Ledger ledger;
    if (!fs::exists(file)) return ledger;
    const Json json = Json::parse(readWhole(file), nullptr, false);
    if (!json.is_object()) return ledger;
    for (const auto& [name, record] : json.items()) {
        ledger[name] = {record.value("stamp", ""), record.value("files", std::vector<std::string>{})};
    }
    return ledger;
}

void writeLedger(const fs::path& file, const Ledger& ledger) {
    Json json = Json::object();
    for (const auto& [name, record] : ledger) json[name] = {{"stamp", record.stamp}, {"files", record.files}};
    writeWhole(file, json.dump(1));
}

// An emptied stamp equals no digest, so such a job runs again, and so does one that has lost a
// file from the bundle.
bool isFresh(const Record& record, const std::string& stamp, const fs::path& bundle) {
    return record.stamp == stamp &&
           std::all_of(record.files.begin(), record.files.end(),
                       [&](const std::string& file) { return fs::exists(bundle / file); });
}

// Which job makes each file. Two makers of one file overwrite each other, so that is reported, and both run
// again next time: nobody knows whose file is lying there.
std::map<std::string, std::string> makersOf(Ledger& ledger, int& failed) {
    std::map<std::string, std::string> makers;
    for (auto& [job, record] : ledger) {
        for (const std::string& file : record.files) {
            // The first job in the order of names counts as the maker. Three jobs with the same
            // file make two clashes.
            const auto [maker, isNew] = makers.emplace(file, job);
            if (isNew) continue;
            std::cerr << "atelier: " << file << " is made by both " << maker->second << " and " << job
                      << "\n";
            record.stamp.clear();
            ledger.at(maker->second).stamp.clear();
            ++failed;
        }
    }
    return makers;
}

}  // namespace

BakeResult bake(const std::vector<Area>& areas, const Art& art, const fs::path& bundle,
                const std::vector<ResolutionClass>& classes) {
    struct Order {
        Job job;
        std::string code;
    };
    std::vector<Order> orders;
    for (const Area& area : areas) {
        for (Job& job : area.jobs(art)) orders.push_back({std::move(job), codeOf(area)});
    }

    fs::create_directories(bundle);
    // For the bundle "out/game" this is "out/game.baked.json", beside the bundle and not in it.
    const fs::path ledgerFile = bundle.parent_path() / (bundle.filename().string() + ".baked.json");
    const Ledger before = readLedger(ledgerFile);
    Ledger after;
    BakeResult result;
    // Guards after, result and told. Stamps are made and jobs are baked outside the lock, or they
    // would wait for each other.
    std::mutex mutex;
    std::set<std::string> told;

    inParallel(orders.size(), [&](size_t i) {
        const auto& [job, code] = orders[i];
        const auto known = before.find(job.name);
        try {
            // Taken before baking: if an input changes meanwhile, the ledger holds the older stamp
            // and the job runs again next time.
            const std::string stamp = stampOf(job, code, classes);
            if (known != before.end() && isFresh(known->second, stamp, bundle)) {
                const std::lock_guard lock(mutex);
                after[job.name] = known->second;
                ++result.unchanged;
                return;
            }
            BundleWriter writer(bundle, classes);
            job.bake(writer);
            const std::lock_guard lock(mutex);
            after[job.name] = {stamp, {writer.files().begin(), writer.files().end()}};
            ++result.baked;
        } catch (const std::exception& error) {
            const std::lock_guard lock(mutex);
            // Several jobs may read the recipe that has the mistake.
            if (told.insert(error.what()).second)
                std::cerr << "atelier: " << job.name << " failed: " << error.what() << "\n";
            // The earlier files stay in the ledger, or the clean-up below would remove them. The
            // empty stamp makes the job try again next time.
            if (known != before.end()) after[job.name] = {"", known->second.files};
            ++result.failed;
        }
    });

    const auto makers = makersOf(after, result.failed);
    // Only files that the old ledger names can be removed here; others in the bundle stay.
    for (const auto& [job, record] : before) {
        for (const std::string& file : record.files) {
            if (!makers.contains(file)) fs::remove(bundle / file);
        }
    }
    writeLedger(ledgerFile, after);
    return result;
}

}  // namespace atelier
