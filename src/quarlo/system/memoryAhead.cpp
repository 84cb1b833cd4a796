#include "quarlo/system/memoryAhead.h"

#include "pelk/files/FileWorker.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <cstddef>
#include <memory>
#include <vector>

namespace quarlo {
namespace {

constexpr std::size_t megabyte = std::size_t{1} << 20;
/// What the largest screen needs, and as much again.
constexpr std::size_t blocks = 8;
constexpr std::size_t pageBytes = 4096;

/// What is freed stays with the program, ready to be used again. Large pictures go back to the system at
/// once.
void keepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_TRIM_THRESHOLD, 2 * blocks * megabyte);
    mallopt(M_MMAP_THRESHOLD, 4 * megabyte);
#endif
}

}  // namespace

pelk::Task getMemoryReady() {
    static const bool isKept = (keepFreedMemory(), true);
    (void)isKept;
    // Freed together, or each block would be the last one again.
    using Block = std::unique_ptr<volatile std::byte[]>;
    // One after the other: they would pile up behind a worker that has other things to do.
    static std::weak_ptr<std::vector<Block>> last;
    if (!last.expired()) co_return;
    const auto memory = std::make_shared<std::vector<Block>>();
    last = memory;
    while (memory->size() < blocks) {
        memory->emplace_back(new volatile std::byte[megabyte]);
        co_await pelk::nextFrame();
    }
    pelk::pictureReader().run(
        [memory] {
            for (const Block& block : *memory) {
                for (std::size_t at = 0; at < megabyte; at += pageBytes) block[at] = std::byte{};
            }
            return true;
        },
        {});
}

}  // namespace quarlo
