#include "quarlo/system/memoryAhead.h"

#include "pelk/Platform.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <memory>
#include <vector>

namespace quarlo {
namespace {

constexpr std::size_t megabyte = std::size_t{1} << 20;
constexpr std::size_t pageBytes = 4096;
/// So much may lie there unused. More goes back to the system.
constexpr std::size_t mostMegabytes = 64;

/// What is freed stays with the program, ready to be used again. Large pictures go back to the system at
/// once.
void keepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_TRIM_THRESHOLD, mostMegabytes * megabyte);
    mallopt(M_MMAP_THRESHOLD, 4 * megabyte);
#endif
}

}  // namespace

void getMemoryReady(std::size_t megabytes) {
    static const bool isKept = (keepFreedMemory(), true);
    (void)isKept;
    // Freed together, or each block would be the last one again.
    using Blocks = std::vector<std::unique_ptr<volatile std::byte[]>>;
    // One after the other: they would pile up behind a worker that has other things to do.
    static std::weak_ptr<Blocks> last;
    if (!last.expired()) return;
    const auto memory = std::make_shared<Blocks>();
    last = memory;
    while (memory->size() < megabytes) memory->emplace_back(new volatile std::byte[megabyte]);
    pelk::platform().packReader.run(
        [memory] {
            for (const auto& block : *memory) {
                for (std::size_t at = 0; at < megabyte; at += pageBytes) block[at] = std::byte{};
            }
            return true;
        },
        {});
}

}  // namespace quarlo
