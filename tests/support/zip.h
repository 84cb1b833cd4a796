#pragma once

#include <string>

namespace test {

/// An archive with one file in it.
void zip(const std::string& path, const std::string& entryName, const std::string& content = "hello");

}  // namespace test
