/*
 * Writes small XML templates into a temporary content folder, makes objects from them through
 * Templates and checks what came out. One test follows a window that extends, uses and refers to
 * other templates down to fields, references, events and positions. The other feeds in faulty XML
 * and checks the logged fault as well as what is still made. The fixture swaps the content folder
 * and empties the cache, which the tests share with the whole process.
 */
#include "platform/templates/templates.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "platform/files/folders.h"

namespace platform {

enum class Shade { White, Blue };

// Has a field of each kind that the tests read from XML: references, a list of references, a list
// of records, an event and a number. The 7 in count differs from the template's 1, so a value that
// was never read shows.
struct Panel : Component {
  struct Setting {
    FIELDS(color, text)
    Shade color = Shade::White;
    std::string text;
  };
  FIELDS(title, buttons, settings, onOpen, count, row)
  OPERATIONS(OnOpen)
  Ref<Node> title, row;
  std::vector<Ref<Rect>> buttons;
  std::vector<Setting> settings;
  ContentEvent<> onOpen;
  int count = 7, opened = 0;
  void OnOpen(int number) { opened += number; }
};

}  // namespace platform

KNOWN(platform::Panel)

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class TemplatesTest : public testing::Test {
 protected:
  TemplatesTest() : before_(Folders::content()) {
    // The process number keeps test programs that run at the same time out of each other's folder.
    folder_ = std::filesystem::temp_directory_path() / ("templates_test_" + std::to_string(getpid()));
    Folders::setContent(folder_);
    // Comes after the folder has changed, so that nothing read from the former one answers for a
    // path of the test.
    Templates::clear();
  }
  ~TemplatesTest() override {
    Loop::reset();
    Templates::clear();
    Folders::setContent(before_);
    std::filesystem::remove_all(folder_);
  }
  void write(const std::string& path, const std::string& xml) {
    std::filesystem::path file = folder_ / "templates" / (path + ".xml");
    std::filesystem::create_directories(file.parent_path());
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before a template is read from it.
    std::ofstream(file) << xml;
  }

 private:
  std::filesystem::path folder_, before_;
};

TEST_F(TemplatesTest, ComponentsAreFilledAndPointIntoTheCopy) {
  write("UI/button", R"(<node name="button" width="200" height="80"><node name="txt" tag="plain"/></node>)");
  write("UI/base",
        R"(<node name="base"><Panel count="1" title="head"/><node name="head" top="0" height="60"/></node>)");
  // The delimiter x is needed because OnOpen(3)" contains the two characters that would end a
  // plain raw string.
  write("UI/window", R"x(
    <node extends="UI/base" name="window" width="700" height="470">
      <Panel onOpen="window:OnOpen(3)" row="template:UI/button">
        <buttons><item>left</item><item>left/txt</item></buttons>
        <settings color="Blue" text="閉じる"/><settings text="OK"/>
      </Panel>
      <use template="UI/button" name="left" left="20" bottom="10"><node name="txt" tag="changed"/></use>
    </node>)x");
  // The path differs from the written one in case, and is found all the same.
  auto window = Templates::create("ui/Window");
  EXPECT_THAT(Templates::faults(), IsEmpty());
  auto panel = window->component<Panel>();
  // The 1 and the title come from UI/base, although the window names Panel again with other
  // fields.
  EXPECT_EQ(panel->count, 1);
  EXPECT_EQ(panel->title, window->find("head"));
  ASSERT_EQ(panel->buttons.size(), 2u);
  EXPECT_EQ(&panel->buttons[1]->node(), window->find("left/txt").get());
  EXPECT_EQ(window->find("left/txt")->tag, "changed");
  ASSERT_EQ(panel->settings.size(), 2u);
  EXPECT_EQ(panel->settings[0].color, Shade::Blue);
  EXPECT_EQ(panel->settings[1].text, "OK");
  panel->onOpen();
  EXPECT_EQ(panel->opened, 3);
  // The row refers to the template itself, so the tag changed in the window's own use of UI/button
  // doesn't show here.
  EXPECT_EQ(Node::copy(panel->row)->find("txt")->tag, "plain");

  // Positions count from the middle of the 700 by 470 window to the middle of the child: x is -350
  // + 20 + 100 = -230, y is -235 + 10 + 40 = -185.
  EXPECT_EQ(window->find("left")->localPosition(), Vec3(-350 + 20 + 100, -235 + 10 + 40, 0));
  EXPECT_EQ(window->find("head")->rect()->box().size(), Vec2(700, 60));
  EXPECT_EQ(window->find("head")->localPosition(), Vec3(0, 235 - 30, 0));
}

TEST_F(TemplatesTest, EachFaultLeavesOneLineAndTheRestStands) {
  struct Case {
    std::string xml, fault;
  } cases[] = {
      {R"(<node><Nothing/><node name="rest"/></node>)", "unknown component Nothing"},
      {R"(<node><Panel title="nowhere"/><node name="rest"/></node>)", "names no object: nowhere"},
      {R"(<node><Panel buttons="1"/><node name="rest"/></node>)", "buttons is no field"},
      {R"(<node><Panel count="many"/><node name="rest"/></node>)", "count=\"many\" is no int"},
      {R"(<node widht="3"><node name="rest"/></node>)", "no attribute widht"},
      {R"(<node><node name="rest"/><use template="UI/missing"/></node>)",
       "UI/missing: there is no such template"},
  };
  int number = 0;
  for (auto& [xml, fault] : cases) {
    std::string path = "case" + std::to_string(number++);
    // Forgets the faults of the case before, so that front() belongs to this one.
    Templates::clear();
    write(path, xml);
    EXPECT_TRUE(Templates::create(path)->find("rest")) << xml;
    ASSERT_FALSE(Templates::faults().empty()) << xml;
    EXPECT_THAT(Templates::faults().front(), HasSubstr(fault));
  }
  Templates::clear();
  write("round", R"(<node><use template="round"/></node>)");
  write("broken", "<node>");
  EXPECT_FALSE(Templates::create("missing"));
  EXPECT_FALSE(Templates::create("broken"));
  // A template that uses itself is still made, only without the inner use; it leaves two lines,
  // the last two below.
  EXPECT_TRUE(Templates::create("round"));
  EXPECT_THAT(Templates::faults(), ElementsAre("missing: there is no such template", HasSubstr("broken: "),
                                               "round: uses itself", "round: can't use round"));
}

}  // namespace
}  // namespace platform
