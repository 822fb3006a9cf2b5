#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>

namespace engine {

// An empty folder of a test's own, which goes with it.
struct TestFolder : std::filesystem::path {
    TestFolder() {
        std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
        assign(mkdtemp(name.data()));
    }
    TestFolder(const TestFolder&) = delete;
    ~TestFolder() { std::filesystem::remove_all(*this); }
};

}
