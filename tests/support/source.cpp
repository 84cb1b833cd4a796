#include "support/source.h"

namespace test {

std::string source(const std::string& path) { return SOURCE_DIR "/" + path; }

}  // namespace test
