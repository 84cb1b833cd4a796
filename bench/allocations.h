#pragma once

#include <atomic>
#include <cstddef>
#include <cstdlib>
#include <new>

/// How often the program asked for memory. For measurements of one source file: it replaces the global
/// operators.
inline std::atomic<std::size_t> allocations = 0;

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
