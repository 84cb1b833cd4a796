#pragma once

#include <sys/types.h>

#include <string>

namespace test {

/// The game server in a process of its own. It keeps what it knows in a folder.
class Townhall {
public:
    /// Made by the build from the game's data.
    explicit Townhall(std::string folder, std::string tables);
    ~Townhall();
    Townhall(const Townhall&) = delete;
    Townhall& operator=(const Townhall&) = delete;

    [[nodiscard]] const std::string& url() const { return _url; }
    /// Ends it in the middle of whatever it does. `open` opens it again, at the same address.
    void kill();
    void open();
    /// What it knows now, for a day on which it has to go back: `kill`, `takeCopy` and `open`.
    void makeCopy() const;
    void takeCopy() const;
    /// Lets something go wrong, as in "drop statePushed". More wishes may follow, a line each.
    void wish(const std::string& lines) const;

private:
    void end(int signal);

    std::string _folder, _tables, _url;
    pid_t _process = -1;
};

}  // namespace test
