/*
 * Exercises the helpers for nodes, texts and collections, then sends records and plain text
 * through real files and back. The records at the end exist for the XML test, which compares whole
 * objects, so a field lost on the way shows as a difference.
 */
#include <gmock/gmock.h>

#include "framework/core/collections.h"
#include "framework/core/scene_object.h"
#include "framework/core/scene_tools.h"
#include "framework/core/xml_util.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"

namespace QRVFW::Common {
namespace {

using platform::Node;
using testing::ElementsAre;

TEST(SceneObjects, AreWalkedDepthFirst) {
  platform::Loop::reset();
  auto root = Node::create("A"), b = Node::create("B", root), d = Node::create("D", b),
       c = Node::create("C", root);
  // D comes before C, since a child's own children are walked before its next sibling.
  EXPECT_THAT(GetChildListRecursively(*root), ElementsAre(root.get(), b.get(), d.get(), c.get()));
  EXPECT_THAT(GetNamesInChildren(*root, true), ElementsAre("B", "D", "C"));
  EXPECT_THAT(GetNamesInChildren(*root, false), ElementsAre("B", "C"));
  // The root has two children, so -1 and 2 lie just outside and give null.
  EXPECT_FALSE(GetChildObject(*root, -1) || GetChildObject(*root, 2));
  EXPECT_EQ(&GetRootObject(*d), root.get());

  auto camera = root->add<platform::Camera>();
  EXPECT_EQ(AddComponentOnce<platform::Camera>(*root), camera);
  EXPECT_EQ(AddcomponentOnce(*root, platform::className(typeid(platform::Camera))), camera);
  EXPECT_EQ(GetComponentInParent<platform::Camera>(*d, false), camera);
  auto nearer = b->add<platform::Camera>();
  EXPECT_THAT(GetComponentsInParent<platform::Camera>(*d), ElementsAre(nearer, camera));
  // With the nearer camera gone, the root's is the one left to find, and the inactive root then
  // hides it from a search with false.
  nearer->remove();
  root->setActive(false);
  EXPECT_FALSE(GetComponentInParent<platform::Camera>(*d, false));
  SetCullingMask(*camera, "nowhere", false);
  SetCullingMask(*camera, "UI", false);
  // An unknown layer name changes nothing, and switching off "UI" clears bit 1 alone.
  EXPECT_EQ(camera->cullingMask(), ~2u);
  platform::Loop::reset();
}

TEST(Texts, AreReadAsNumbersOnlyWhole) {
  // Blanks around a number and a plus sign are accepted. A stray letter, or a number too large for
  // an int, gives the fallback.
  EXPECT_EQ(ToInt(" +12 "), 12);
  EXPECT_EQ(ToInt("12a", 7), 7);
  EXPECT_EQ(ToInt("99999999999", 7), 7);
  EXPECT_FLOAT_EQ(ToFloat("-0.5"), -0.5f);
  // With nothing to look for, "all" holds and "any" doesn't.
  EXPECT_TRUE(ContainsAll("harbour", {}));
  EXPECT_FALSE(ContainsAny("harbour", {}));
  std::vector<int> list{1};
  EXPECT_FALSE(AddSafely(list, 1));
}

struct Line {
  FIELDS(text, size)
  std::string text;
  float size = 1;
  bool operator==(const Line&) const = default;
};
struct Page {
  FIELDS(name, numbers, lines, last)
  std::string name;
  std::vector<int> numbers;
  std::vector<Line> lines;
  Line last;
  bool operator==(const Page&) const = default;
};

TEST(Files, BringBackWhatWasWritten) {
  platform::ScratchData data;
  auto file = platform::Folders::data() / "page.xml";
  // Quotes, the ampersand and angle brackets must be escaped in XML, and 0.1f has no exact binary
  // form, so its text must lead back to the same float.
  const Page page{"\"潮\" & <灯>", {3, -4}, {{"a", 0.1f}, {"b", 2}}, {"end", 3}};
  XmlUtil::Export(file, page);
  EXPECT_TRUE(platform::Files::read(file)->starts_with("<?xml"));
  EXPECT_EQ(XmlUtil::Import<Page>(file), page);
  XmlUtil::ExportList(file, std::vector{page, Page{}});
  // The empty Page shows that empty texts and lists, and the size of 1, survive too.
  EXPECT_THAT(XmlUtil::ImportList<Page>(file), ElementsAre(page, Page{}));
  EXPECT_FALSE(XmlUtil::ImportFromString<Page>("<page"));

  EXPECT_TRUE(TextUtil::WriteText(file, "a\nb"));
  EXPECT_TRUE(platform::Files::read(file)->starts_with("\xEF\xBB\xBF"));
  // The length is given because a plain literal would end at the zero byte. The file now holds a,
  // b, a line that begins with zero, and d, which ReadLines no longer reaches.
  EXPECT_TRUE(TextUtil::AppendText(file, std::string("\n\0c\nd", 5)));
  EXPECT_THAT(TextUtil::ReadLines(file), ElementsAre("a", "b"));
  EXPECT_EQ(TextUtil::ReadText(platform::Folders::data() / "none"), "");
}

}  // namespace
}  // namespace QRVFW::Common
