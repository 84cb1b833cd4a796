#pragma once

#include <string>

namespace test {

/// The full path of a file of the repository, named from its root.
std::string source(const std::string& path);

}  // namespace test
