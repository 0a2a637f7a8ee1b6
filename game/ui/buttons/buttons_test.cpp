/*
 * Makes real buttons from their templates below one row and checks what can be read on them and
 * what a click does. Actions add a word to `told`, so a test sees both which action ran and how
 * often. Texts are gathered from the whole tree below a node, which lets badges and labels be
 * checked without knowing how a template is built.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/buttons/ui_btn.h"
#include "platform/templates/templates.h"

namespace Vexa::Common::UI {
namespace {

using CommonButton::ButtonManager;
using CommonButton::MenuButtonView;
using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Text;

class ButtonsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // What can be read on it.
  static std::vector<std::string> texts(const Node& node) {
    std::vector<std::string> shown;
    for (auto& text : node.componentsBelow<Text>())
      if (!text->text().empty()) shown.push_back(text->text());
    return shown;
  }
  Callback<> note(const std::string& what) {
    return Callback<>::always([this, what] { told += what + " "; });
  }

  std::string told;
  Ref<Node> row = Node::create("row", Node::any("UI"));
};

TEST_F(ButtonsTest, EachKindHasItsLabelAndOneAction) {
  // The bound is the number of kinds; a new kind has to raise it, and the 17 used below as the
  // first unknown one.
  for (int kind = 0; kind < 17; ++kind) {
    auto button = ButtonManager::CreateButton(ButtonManager::Type(kind), "名前", row, note("old"));
    ASSERT_TRUE(button) << kind;
    EXPECT_THAT(texts(button->node()), testing::Contains("名前")) << kind;
    button->SetAct(note("new"));
    // A kind without a button can't be clicked here, so only its label is checked.
    if (!button->button()) continue;
    button->button()->click();
    // Exactly "new " shows that the old action is gone and the new one ran once. Emptying `told`
    // readies it for the next kind.
    EXPECT_EQ(std::exchange(told, ""), "new ") << kind;
  }
  EXPECT_FALSE(ButtonManager::CreateButton(ButtonManager::Type(17), "名前", row));

  EXPECT_FALSE(ButtonManager().Create(ButtonManager::Type::BlueM, "名前", row)) << "nothing is loaded";
  auto button = ButtonManager::Load().Create(ButtonManager::Type::BlueM, "名前", row, note("pressed"));
  ASSERT_TRUE(button);
  button->button()->click();
  EXPECT_EQ(told, "pressed ");
}

TEST_F(ButtonsTest, BadgesTellNewsOrANumber) {
  auto button = ButtonManager::CreateButton(ButtonManager::Type::SubMenu, "", row).as<MenuButtonView>();
  auto badges = [&] {
    frames(1);
    return texts(button->node());
  };
  // 99 and 100 lie on both sides of the limit for "99+". A single text in the result also shows
  // that each number replaced the one before it.
  for (auto& [count, text] : std::map<int, std::string>{{1, "1"}, {99, "99"}, {100, "99+"}}) {
    button->SetBadgeCount(false, count, false);
    EXPECT_THAT(badges(), testing::ElementsAre(text));
  }
  button->SetBadgeCount(false, 0, true);
  EXPECT_THAT(badges(), testing::ElementsAre("NEW"));
  button->SetBadgeUpdate(true, false);
  // An update mark has no readable text, so it is looked for by its component instead.
  EXPECT_THAT(badges(), testing::IsEmpty());
  EXPECT_TRUE(button->node().componentBelow<Badge::View>());
  button->ClearBadge();
  frames(1);
  EXPECT_FALSE(button->node().componentBelow<Badge::View>());
}

TEST_F(ButtonsTest, APlaceMakesItsButtonOnce) {
  uiBtnBase place;
  place.holder = row;
  place.resource = platform::Templates::create("Prefabs/UI/Common/ui_btn_m_blue");
  place.setAction(note("old"));
  place.setAction(note("new"), "続きから", "", "");
  // Two calls of setAction leave one child: the second reuses the button and changes only its
  // action and texts.
  ASSERT_EQ(row->children().size(), 1u);
  EXPECT_THAT(texts(*row), testing::ElementsAre("続きから"));
  auto button = place.getButton()->btnAction.btn;
  button->click();
  EXPECT_EQ(std::exchange(told, ""), "new ");
  // Here an empty action does replace the old one, unlike in ButtonView, where it is ignored.
  place.setAction({});
  button->click();
  EXPECT_EQ(told, "");
}

}  // namespace
}  // namespace Vexa::Common::UI
