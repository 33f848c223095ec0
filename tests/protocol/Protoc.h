/*
 * Runs protoc through a shell in the schema's folder and returns its standard output, with a
 * non-zero exit reported as a test failure.
 */
#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <string>

// What the library's command-line tool prints when it is given the whole schema.
inline std::string protoc(const std::string& arguments, const std::string& input = {}) {
    // A pipe from popen goes one way only, so the input travels in a file; the process number
    // keeps tests that run side by side apart.
    const std::string file = testing::TempDir() + "protoc_input_" + std::to_string(getpid());
    std::ofstream(file, std::ios::binary) << input;
    const std::string command =
        "cd '" SOURCE_DIR "/Classes/ProtocolMsg' && protoc -I. " + arguments + " */*.proto < '" + file + "'";
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    char buffer[4096];
    while (size_t size = fread(buffer, 1, sizeof buffer, pipe)) output.append(buffer, size);
    EXPECT_EQ(pclose(pipe), 0) << command;
    std::remove(file.c_str());
    return output;
}
