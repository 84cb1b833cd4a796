/*
 * Runs the game server as a child process under node and steers it from a test. Opening starts the
 * process and polls its log until the address appears there; ending sends a signal, waits for the
 * process and removes its control socket. Wishes travel over that socket, whose path is derived
 * from the process id. The folder outlasts the process, so a server that was killed can be opened
 * again on the same data.
 */
#include "support/Townhall.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <utility>

namespace test {
namespace {

constexpr int patience = 60;  // seconds; other programs may need the machine, too

/// The socket on which a town hall takes wishes. Its path may have 107 letters: too few for some checkouts.
std::string controlOf(pid_t townhall) {
    return std::filesystem::temp_directory_path() / ("townhall_" + std::to_string(townhall) + ".control");
}

std::string addressIn(const std::string& log) {
    const std::string before = " is open on ";
    std::ifstream file(log);
    for (std::string line; std::getline(file, line);) {
        const std::size_t found = line.find(before);
        // A last line without its line break sets eof. It may be half written, so it is left for
        // the next look.
        if (found != line.npos && !file.eof()) return line.substr(found + before.size());
    }
    return {};
}

}  // namespace

Townhall::Townhall(std::string folder, std::string tables)
    : _folder(std::move(folder)), _tables(std::move(tables)) {
    std::filesystem::create_directories(_folder);
    open();
}

Townhall::~Townhall() { end(SIGTERM); }

void Townhall::open() {
    const std::string log = _folder + "/log";
    // An old log would yield the address of the previous run before the new process is ready.
    std::filesystem::remove(log);
    // The first time the system chooses the port. Later the digits after the last colon are used
    // again, so clients find the server where it was.
    const std::string port = _url.empty() ? "0" : _url.substr(_url.rfind(':') + 1);
    _process = ::fork();
    if (_process == 0) {
        (void)!std::freopen(log.c_str(), "w", stdout);
        ::execlp("node", "node", SOURCE_DIR "/tools/townhall/townhall.js", "--trusting", "--quiet", "--port",
                 port.c_str(), "--data", _folder.c_str(), "--tables", _tables.c_str(), "--control",
                 controlOf(::getpid()).c_str(), nullptr);
        ::_exit(127);
    }
    std::string url;
    // 60 * 100 looks, 10 ms apart, make about a minute.
    for (int i = 0; i < patience * 100 && url.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        url = addressIn(log);
    }
    if (url.empty()) throw std::runtime_error("The town hall did not open");
    _url = url;
}

void Townhall::kill() { end(SIGKILL); }

void Townhall::makeCopy() const {
    const std::string copy = _folder + "/copy";
    std::filesystem::remove_all(copy);
    const pid_t copying = ::fork();
    if (copying == 0) {
        ::execlp("node", "node", SOURCE_DIR "/tools/townhall/copy.js", _folder.c_str(), copy.c_str(),
                 nullptr);
        ::_exit(127);
    }
    int status = 0;
    // A status other than 0 also covers the 127 with which the child ends if node cannot be
    // started.
    if (::waitpid(copying, &status, 0) < 0 || status != 0)
        throw std::runtime_error("The town hall could not be copied");
}

void Townhall::takeCopy() const {
    std::filesystem::remove(_folder + "/townhall.mdb-lock");
    // This moves the copy, so each makeCopy serves for one return.
    std::filesystem::rename(_folder + "/copy/townhall.mdb", _folder + "/townhall.mdb");
}

void Townhall::end(int signal) {
    if (_process <= 0) return;
    ::kill(_process, signal);
    ::waitpid(_process, nullptr, 0);
    // Setting the id to -1 turns a further call into nothing, as when the destructor follows
    // kill().
    std::filesystem::remove(controlOf(std::exchange(_process, -1)));
}

void Townhall::wish(const std::string& lines) const {
    const int line = ::socket(AF_UNIX, SOCK_STREAM, 0);
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    std::strncpy(address.sun_path, controlOf(_process).c_str(), sizeof address.sun_path - 1);
    if (::connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0) {
        ::close(line);
        throw std::runtime_error("The town hall takes no wishes");
    }
    // Answers come while the wishes are still written, so each side needs its own thread.
    std::thread writing([&] {
        const std::string text = lines + "\n";
        for (std::size_t sent = 0; sent < text.size();) {
            const ssize_t written = ::send(line, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
            if (written <= 0) break;
            sent += static_cast<std::size_t>(written);
        }
    });
    std::string answers;
    char buffer[4096];
    // One answer is awaited for each wish. Two wishes have one line break between them, so 1 + 1 =
    // 2; the break after the last is added in sending.
    const auto wanted = 1 + std::count(lines.begin(), lines.end(), '\n');
    while (std::count(answers.begin(), answers.end(), '\n') < wanted) {
        const ssize_t count = ::read(line, buffer, sizeof buffer);
        if (count <= 0) break;
        answers.append(buffer, static_cast<std::size_t>(count));
    }
    // The thread still uses the socket and the text, so it has to finish before the socket is
    // closed.
    writing.join();
    ::close(line);
    if (answers.find("not understood") != answers.npos) throw std::runtime_error(answers);
}

}  // namespace test
