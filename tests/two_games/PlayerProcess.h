#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/geometry.h"

#include <filesystem>
#include <map>
#include <string>
#include <utility>

#include <sys/types.h>

/// A player with the whole game in a process of its own, which can be killed at any moment. Time passes there
/// some times faster than here.
class PlayerProcess {
public:
    struct Options {
        std::filesystem::path userdata;  ///< whoever starts there again has the same city
        std::string server;
        pelk::Size screen{1136, 640};
        std::string name{};  ///< others call the player so, who closes windows by hand
    };
    explicit PlayerProcess(Options options) : _options(std::move(options)) {}
    ~PlayerProcess() { kill(); }
    PlayerProcess(const PlayerProcess&) = delete;
    PlayerProcess& operator=(const PlayerProcess&) = delete;

    /// Comes back at once: "open" tells that the player sees the city.
    void start();
    /// What it told until then can still be heard.
    void kill();
    /// One of those that `playOnWishes` knows.
    void wish(const std::string& wish);
    /// Waits until the player has told this since the last wish, and gives what it told with it. Null when it
    /// ended before.
    pelk::Json hear(const std::string& news);

private:
    /// false when there is no more.
    bool listen();

    Options _options;
    pid_t _process = -1;
    int _line = -1;
    std::string _heard;  ///< not yet a whole line
    std::map<std::string, pelk::Json> _news;
};

/// The other end of that line. Never returns. It knows these wishes, and tells these news:
///
///     tire        the town gets bored, and a float waits for the next parade
///     settle      all that was on its way comes, then disk and server get the city: "settled"
///     visit ID    "there", a parade until "paraded", and "home"
///     parade      one where the player is: "paraded" once its result is closed
///     leave       the friend's city
///
/// By hand, each until what it needs is on the screen, or the player loses patience: "done" tells which, and
/// what there was to read instead, once notes to others are with the server.
///
///     look                  at what there is
///     read WORDS            somewhere
///     tap WORDS             on them; "tap WORDS beside OTHERS" in a list
///     press ELEMENT SLOT    of an element with a global id, or of the window in front, "front"
///     type TEXT             into the field that was tapped
///     face NAME             taps the friend's picture in the strip of friends
///     home                  taps a house where nobody lives
///     drag X Y              the city, so many pixels
///     scroll TITLE to WORDS the list below the title
///     place                 carries what is being placed to where it fits
[[noreturn]] void playOnWishes(int line, const PlayerProcess::Options& options);
