#include "tests/play/Witness.h"

#include <execinfo.h>
#include <gtest/gtest.h>
#include <sanitizer/common_interface_defs.h>

#include <array>
#include <exception>
#include <filesystem>
#include <iostream>
#include <map>
#include <mutex>
#include <vector>

#include "engine/draw/Screen.h"

namespace {

Witness* newest = nullptr;
std::string picture;  // the running test's

// Where the running test's exceptions were thrown, the innermost call first. Other threads throw their own
// meanwhile, and some of those reach the test.
struct Origins {
    std::mutex lock;
    std::map<const void*, std::vector<void*>> calls;  // by exception
};
Origins& Thrown() {
    static Origins& thrown = *new Origins;  // never taken apart: a worker may outlast the program's end
    return thrown;
}

// "tests/play/cards/CardsTest.cpp:98"; empty for what is no line of a test.
std::string TestLine(void* call) {
    std::array<char, 1000> place{};
    __sanitizer_symbolize_pc(static_cast<char*>(call) - 1, "%s:%l", place.data(), place.size());
    const std::string_view text = place.data();
    const size_t from = text.rfind("tests/play/");
    return from == text.npos || text.find("/Play.h:") != text.npos ? "" : std::string(text.substr(from));
}

// Of the exception that is being caught.
void TellOrigin() {
    try {
        throw;
    } catch (const std::exception& error) {
        std::lock_guard guard(Thrown().lock);
        for (void* call : Thrown().calls[dynamic_cast<const void*>(&error)])
            if (const std::string line = TestLine(call); !line.empty())
                std::cout << line << ": led to it\n";
    } catch (...) {
    }
}

class Listener : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        picture = std::string(test.test_suite_name()) + '.' + test.name() + ".png";
        std::ranges::replace(picture, '/', '_');
        std::lock_guard guard(Thrown().lock);
        Thrown().calls.clear();
    }
    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (result.failed() && newest)
            newest->Tell();
        if (!result.file_name() && std::current_exception())
            TellOrigin();
    }
};

[[maybe_unused]] const bool isListening =
    (testing::UnitTest::GetInstance()->listeners().Append(new Listener), true);

}  // namespace

Witness::Witness(const play::Steps& steps)
    : steps(steps), before(newest), unwinding(std::uncaught_exceptions()) {
    newest = this;
}

Witness::~Witness() {
    if (std::uncaught_exceptions() > unwinding)
        Tell();
    newest = before;
}

void Witness::Tell() {
    if (std::exchange(hasTold, true))
        return;
    std::cout << "these can be pressed:\n" << steps.Controls();
    const std::filesystem::path folder = std::filesystem::path(BUILT_CONTENT).parent_path() / "failed";
    std::filesystem::create_directories(folder);
    if (engine::Screen::SavePicture((folder / picture).string()))
        std::cout << "the moment: " << (folder / picture).string() << std::endl;
}

// The linker puts this in front of the real one.
extern "C" [[noreturn]] void __real___cxa_throw(void*, std::type_info*, void (*)(void*));
extern "C" [[noreturn]] void __wrap___cxa_throw(void* thrown, std::type_info* type, void (*destroy)(void*)) {
    {
        std::array<void*, 100> calls;
        const int depth = backtrace(calls.data(), calls.size());
        std::lock_guard guard(Thrown().lock);
        Thrown().calls[thrown].assign(calls.data(), calls.data() + depth);
    }
    __real___cxa_throw(thrown, type, destroy);
}
