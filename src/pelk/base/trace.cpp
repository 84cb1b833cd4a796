#include "pelk/base/trace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <memory>
#include <mutex>
#include <sstream>

namespace pelk {
namespace {

struct Throw {
    const void* object = nullptr;
    std::array<void*, 40> calls{};
    int depth = 0;
};

// The last ones of all threads: what a worker threw is reported on the game thread.
std::mutex mutex;
std::array<Throw, 16> lastThrows;
std::size_t throwCount = 0;

void remember(const void* object) {
    Throw thrown{.object = object};
    thrown.depth = ::backtrace(thrown.calls.data(), static_cast<int>(thrown.calls.size()));
    const std::lock_guard lock(mutex);
    lastThrows[throwCount++ % lastThrows.size()] = thrown;
}

std::string nameOf(const Dl_info& place) {
    if (!place.dli_sname) return "?";
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, &status), &std::free);
    return name ? name.get() : place.dli_sname;
}

/// With the place in its file, from which addr2line tells the line.
std::string describe(void* call) {
    Dl_info place{};
    if (::dladdr(call, &place) == 0) return "?";
    std::ostringstream line;
    line << nameOf(place) << " (" << std::filesystem::path(place.dli_fname).filename().string() << "+0x"
         << std::hex
         << reinterpret_cast<std::uintptr_t>(call) - reinterpret_cast<std::uintptr_t>(place.dli_fbase) << ')';
    return line.str();
}

}  // namespace

std::string traceOf(const std::exception_ptr& error) {
    const void* object = nullptr;
    static_assert(sizeof error == sizeof object, "it is a pointer to what was thrown");
    std::memcpy(&object, &error, sizeof object);

    const std::lock_guard lock(mutex);
    std::string trace;
    for (std::size_t age = 1; age <= lastThrows.size(); ++age) {
        const Throw& thrown = lastThrows[(throwCount - age) % lastThrows.size()];
        if (thrown.object != object || !object) continue;
        trace = "stack traceback:\n";
        for (int i = 0; i < thrown.depth; ++i) trace += describe(thrown.calls[i]) + '\n';
        break;
    }
    return trace;
}

}  // namespace pelk

/// Stands before the C++ library's own `__cxa_throw`, which then does the throwing.
extern "C" void throwWithTrace(void* object, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void throwWithTrace(void* object, void* type, void (*destroy)(void*)) {
    static const auto throwIt =
        reinterpret_cast<decltype(&throwWithTrace)>(::dlsym(RTLD_NEXT, "__cxa_throw"));
    pelk::remember(object);
    throwIt(object, type, destroy);
    std::abort();  // it never returns
}
