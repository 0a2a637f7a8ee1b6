/*
 * Checks the text manager from the outside: tables go in as JSON, and texts come out with their
 * tags replaced by arguments, other texts and system data. The fixture resets the loop and hands
 * the manager the custom tags cus and pic before each test. The last test also reads on one thread
 * while another adds.
 */
#include <gmock/gmock.h>

#include <thread>

#include "framework/text/manager.h"
#include "platform/core/loop.h"

namespace QRVFW::Text {
namespace {

class TextTest : public testing::Test {
 protected:
  TextTest() {
    platform::Loop::reset();
    Manager::Initialize("cus|pic");
  }
};

TEST_F(TextTest, TagsAreReplaced) {
  EXPECT_FALSE(Manager::IsSetup());
  Manager::AddJson(R"({"A":"x[arg 0]","N":1,"T":true,"none":null,"lone":"100{ 5} {9}"})");
  Manager::SetSystemData("name", "灯台");
  struct Case {
    std::string text, expected;
  } cases[] = {
      {"[arg 1]/[arg 0]", "B/A"},
      {"[arg   0  ]", "A"},
      {"[arg 2][arg x][arg0][ arg 0][ARG 0][arg ]", "[arg 2][arg x][arg0][ arg 0][ARG 0][arg ]"},
      {"{0}: [arg 0]", "A: A"},
      {"{{x}} { }", "{x} { }"},
      {"[key A][key B][key N][key T][key none]", "x[arg 0][未設定]1true"},
      {"[sys name][sys other]", "灯台[未設定]"},
      {"[[arg 0]]", "[A]"},
  };
  for (auto& [text, expected] : cases) {
    // The case goes into the JSON unescaped, so its text must hold no quote or backslash. Adding
    // the key again replaces the text of the case before.
    Manager::AddJson(R"({"case":")" + text + R"("})");
    EXPECT_EQ(Manager::GetText("case", {"A", "B"}), expected) << text;
  }
  EXPECT_EQ(Manager::GetText("missing", {"A"}), "[未設定]");
  EXPECT_EQ(Manager::GetText("lone", {"A"}), "100{ 5} {9}");
}

TEST_F(TextTest, CustomTagsAreLeftToTheirListener) {
  EXPECT_EQ(Manager::Process("[cus a=1]"), "[cus a=1]");
  std::vector<std::string> heard;
  Manager::OnCustomKeyword([&](std::string_view tag, std::string_view key) -> std::optional<std::string> {
    heard.push_back(std::string(tag) + " " + std::string(key));
    if (key == "a") return "[cus a]";   // isn't asked for again
    if (key == "b") return "-[pic c]";  // what begins further on is
    return {};
  });
  // The tag other is not among the names given to Initialize, so the listener isn't asked about
  // it.
  EXPECT_EQ(Manager::Process("[cus a] [cus b] [arg 0] [other c]"), "[cus a] -[pic c] [arg 0] [other c]");
  EXPECT_THAT(heard, testing::ElementsAre("cus a", "cus b", "pic c"));
}

TEST_F(TextTest, WhatIsNoTextTableChangesNothing) {
  Manager::AddJson(R"({"A":"a"})");
  // The third table has a good A before its bad B: a loader that stored entries while reading
  // would fail the check on A below.
  for (const char* json : {"<html>", "[1]", R"({"A":"b","B":{}})", R"({"A":"b")"}) {
    EXPECT_ANY_THROW(Manager::AddJson(json)) << json;
    EXPECT_ANY_THROW(Manager::SetJson(json)) << json;
  }
  EXPECT_EQ(Manager::GetText("A"), "a");
  Manager::SetJson(R"({"B":"b"})");
  EXPECT_FALSE(Manager::Exists("A"));

  // Master data adds its texts from a worker while screens read theirs.
  std::thread worker([] {
    for (int i = 0; i < 500; ++i) Manager::AddJson("{\"" + std::to_string(i) + "\":\"text\"}");
  });
  for (int i = 0; i < 500; ++i) EXPECT_EQ(Manager::GetText("B"), "b");
  worker.join();
  EXPECT_TRUE(Manager::Exists("499"));
}

}  // namespace
}  // namespace QRVFW::Text
