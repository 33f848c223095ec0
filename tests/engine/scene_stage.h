#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "LogLines.h"

// Writes down what happens to it, and lets a test act inside the hooks.
class Probe : public engine::Node {
  public:
    using Diary = std::vector<std::string>;
    Probe(std::string name, Diary& diary) : diary_(diary) { setName(std::move(name)); }
    ~Probe() override { write("dies"); }

    std::function<void()> onEntered, onClosed, onUpdate;

  protected:
    void entered() override { write("enters"), call(onEntered); }
    void shown() override { write("shown"); }
    void left() override { write("leaves"); }
    void closed() override { write("closes"), call(onClosed); }
    void update(float) override { call(onUpdate); }

  private:
    void write(const char* what) { diary_.push_back(name() + " " + what); }
    static void call(const std::function<void()>& code) {
        if (code) code();
    }
    Diary& diary_;
};

// A running scene, and the error lines that a test should not have caused.
class Stage : public testing::Test {
  protected:
    Stage() {
        engine::director::replaceScene(scene);
        engine::director::step(0);
    }
    ~Stage() override {
        scene = nullptr;
        engine::director::reset();
        EXPECT_EQ(errors, std::vector<std::string>{});
    }

    engine::Ref<Probe> probe(std::string name) { return engine::make<Probe>(std::move(name), diary); }
    Probe::Diary taken() { return std::exchange(diary, {}); }

    LogLines log{engine::log::Level::error};
    std::vector<std::string>& errors = log.lines;
    Probe::Diary diary;  // outlives the scenes
    engine::Ref<engine::Scene> scene = engine::Scene::create();
};
