#pragma once

#include <functional>
#include <memory>
#include <string>

namespace pelk {

class GameThread;

/// Writes files on a worker, one after the other, so that a save costs the frame nothing.
class FileWriter {
public:
    explicit FileWriter(GameThread& gameThread);
    /// Ends every write that was begun.
    ~FileWriter();

    /// As `files::write`; `done` runs on the game thread.
    void write(std::string path, std::string content, std::function<void(bool written)> done);
    /// Any other work that touches files, in the same order.
    void run(std::function<bool()> work, std::function<void(bool ok)> done);
    /// Waits until everything that was begun has ended; the callbacks come with the next frame.
    void finish();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
