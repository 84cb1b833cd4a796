// From the start of the game's program to its end after the first picture. Run from the repository's root.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

namespace {

double secondsOfOneStart() {
    const auto begin = std::chrono::steady_clock::now();
    const pid_t child = fork();
    if (child == 0) {
        (void)std::freopen("/dev/null", "w", stdout);
        execl("build/release/game", "game", "--frames", "1", nullptr);
        _exit(127);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) {
        std::fputs("The game did not start.\n", stderr);
        _exit(1);
    }
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

}  // namespace

int main() {
    secondsOfOneStart();  // brings program and libraries into memory
    std::vector<double> runs;
    for (int i = 0; i < 9; ++i) runs.push_back(secondsOfOneStart());
    std::ranges::nth_element(runs, runs.begin() + 4);
    std::printf("startup_wall_ms %.0f ms\n", runs[4] * 1000);

    rusage all{};
    getrusage(RUSAGE_CHILDREN, &all);
    const auto seconds = [](const timeval& time) {
        return static_cast<double>(time.tv_sec) + time.tv_usec * 1e-6;
    };
    std::printf("startup_cpu_ms %.0f ms\n", (seconds(all.ru_utime) + seconds(all.ru_stime)) * 1000 / 10);
}
