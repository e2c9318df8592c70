#include "engine/files/Disk.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace {
void Write(const fs::path& inFolder, const std::string& inTest)
{
    std::ofstream(inFolder / "program")
        << "#!/bin/sh\necho '[ RUN      ]' " << inTest << " $1 ${LONG_RUN:+long}\necho '[  FAILED  ] '\n";
    fs::permissions(inFolder / "program", fs::perms::owner_all);
}

/// A checkout with the scripts of this one, and a single test. That fails, and so `./test` names it.
fs::path MakeCheckout(const std::string& inName)
{
    const fs::path folder = Disk::DataFolder() + "/" + inName;
    fs::create_directories(folder / "scripts/art/node_modules");
    for (const char* file : {"test", "scripts/prepare", "scripts/packages.txt", "scripts/progress.awk",
                             "scripts/failed-tests.awk", "scripts/art/node_modules/.package-lock.json"})
        fs::copy_file(fs::path(SOURCE_FOLDER) / file, folder / file);
    std::ofstream(folder / "CMakeLists.txt")
        << "cmake_minimum_required(VERSION 3.25)\nproject(game NONE)\nadd_custom_target(assets)\n"
           "add_custom_target(tests COMMAND cp ${CMAKE_SOURCE_DIR}/program tests VERBATIM)\n";
    Write(folder, "Swap");
    return folder;
}

/// What `./test` says.
std::string RunTests(const fs::path& inFolder, const std::string& inWords = "")
{
    const std::string command =
        "cd \"" + inFolder.string() + "\" && env -u LONG_RUN ./test " + inWords + " >told 2>&1";
    EXPECT_NE(std::system(command.c_str()), 0);
    return Disk::Read(inFolder / "told").value_or("");
}
} // namespace

// A build folder remembers where it was made, and would go on building what lies there.
TEST(Checkout, IsBuiltWhereItLies)
{
    const fs::path first = MakeCheckout("Erika's 100% 게임"), copy = Disk::DataFolder() + "/copy";
    EXPECT_NE(RunTests(first).find("FAILED Swap"), std::string::npos);
    // As on a disk that was full for a moment.
    fs::resize_file(first / "build/CMakeFiles/rules.ninja", 900);
    EXPECT_NE(RunTests(first).find("FAILED Swap"), std::string::npos);
    fs::copy(first, copy, fs::copy_options::recursive);
    Write(copy, "Match");
    EXPECT_NE(RunTests(copy).find("FAILED Match"), std::string::npos);
    fs::remove_all(copy);
    fs::rename(first, copy);
    EXPECT_NE(RunTests(copy).find("FAILED Swap"), std::string::npos);
}

// Whoever waits for minutes before he is told has waited in vain.
TEST(Checkout, WhatCannotWorkIsToldAtOnce)
{
    EXPECT_NE(RunTests(MakeCheckout("C#")).find("Move or rename"), std::string::npos);
    const fs::path checkout = MakeCheckout("game");
    for (const char* words : {"Swap --lnog", "Swap Match"})
        EXPECT_NE(RunTests(checkout, words).find("Builds and runs every test."), std::string::npos) << words;
    EXPECT_NE(RunTests(checkout, "Swap --long").find("FAILED Swap --gtest_filter=Swap long"),
              std::string::npos);
}

// Two terminals have one build folder.
TEST(Checkout, OneBuildsWhileTheOtherWaits)
{
    const fs::path checkout = MakeCheckout("game");
    std::ofstream(checkout / "CMakeLists.txt", std::ios::app)
        << "add_custom_target(alone COMMAND mkdir busy COMMAND sleep 0.5 COMMAND rmdir busy)\n"
           "add_dependencies(tests alone)\n";
    const std::string both = "cd " + checkout.string() + "; (./test & ./test; wait) >told 2>&1";
    EXPECT_EQ(std::system(both.c_str()), 0);
    EXPECT_EQ(Disk::Read(checkout / "told")->find("The build failed"), std::string::npos);
}

// Their logs are cut off in the middle then.
TEST(Checkout, NoFailureIsLostOnAFullDisk)
{
    const fs::path checkout = MakeCheckout("game");
    std::ofstream(checkout / "program") << "#!/bin/sh\necho '[ RUN      ] Swap'\necho '[       OK ] Swap'\n"
                                           "[ ! -f full ] || { yes | head -c 99999; exit 1; }\n";
    const std::string command = "cd " + checkout.string() + " && ./test >told 2>&1";
    EXPECT_EQ(std::system(command.c_str()), 0);
    std::ofstream(checkout / "full");
    EXPECT_NE(std::system(("trap '' XFSZ; ulimit -f 99; " + command).c_str()), 0);
}

// The compiler may have a thousand lines to say.
TEST(Checkout, AFailedBuildSaysSoAtTheEnd)
{
    const fs::path checkout = MakeCheckout("game");
    std::ofstream(checkout / "CMakeLists.txt", std::ios::app)
        << "add_custom_target(broken COMMAND seq 99999 COMMAND false)\nadd_dependencies(tests broken)\n";
    EXPECT_TRUE(RunTests(checkout).ends_with("The build failed.\n"));
}
