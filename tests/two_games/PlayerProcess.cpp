#include "two_games/PlayerProcess.h"

#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>
#include <utility>

void PlayerProcess::start() {
    kill();
    _heard.clear();
    _news.clear();
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
        throw std::runtime_error("There is no line to a player");
    _process = ::fork();
    if (_process == 0) {
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);
        ::close(ends[0]);
        playOnWishes(ends[1], _options);
    }
    ::close(ends[1]);
    _line = ends[0];
}

void PlayerProcess::kill() {
    if (_process <= 0) return;
    ::kill(_process, SIGKILL);
    ::waitpid(std::exchange(_process, -1), nullptr, 0);
    while (listen()) {
    }
    ::close(std::exchange(_line, -1));
}

void PlayerProcess::wish(const std::string& wish) {
    _news.clear();
    const std::string text = wish + "\n";
    (void)!::send(_line, text.data(), text.size(), MSG_NOSIGNAL);
}

bool PlayerProcess::listen() {
    char buffer[4096];
    const ssize_t count = _line < 0 ? 0 : ::read(_line, buffer, sizeof buffer);
    if (count <= 0) return false;
    _heard.append(buffer, static_cast<std::size_t>(count));
    for (std::size_t end = 0; (end = _heard.find('\n')) != _heard.npos; _heard.erase(0, end + 1)) {
        pelk::Json told = pelk::Json::parse(_heard.substr(0, end));
        const std::string news = told["news"];
        _news[news] = std::move(told);
    }
    return true;
}

pelk::Json PlayerProcess::hear(const std::string& news) {
    while (!_news.contains(news)) {
        if (!listen()) return nullptr;
    }
    return _news[news];
}
