#pragma once

#include <functional>
#include <memory>
#include <string>

namespace pelk {

class GameThread;

/// Does what touches files beside the game, so that a save costs the frame nothing: one thing after the
/// other, unless it has several threads.
class FileWorker {
public:
    explicit FileWorker(GameThread& gameThread, int threads = 1);
    /// Waits until everything that was begun has ended.
    ~FileWorker();

    /// Writes a file as `files::write` does; `done` runs on the game thread.
    void write(std::string path, std::string content, std::function<void(bool written)> done);
    /// Any other work, in the same order; `path` is what it writes, if anything. Work that throws is reported
    /// and counts as failed.
    void run(std::function<bool()> work, std::function<void(bool ok)> done, std::string path = {});
    /// Waits until everything that was begun has ended; the callbacks come with the next frame.
    void finish();
    /// Waits only while that file is still to be written.
    void finishWriting(const std::string& path);

private:
    struct State;
    std::unique_ptr<State> _state;
};

/// The platform's own for pictures; a save never waits for them.
[[nodiscard]] FileWorker& pictureReader();

}  // namespace pelk
