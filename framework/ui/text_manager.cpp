/*
 * Turns custom icon and colour tags into rich text. The ways to set or add a text meet in show,
 * which lets the text manager expand it with replacement as its hook, then hands the collected
 * icon names to Show together with a callback that sets the text. Icons, colours and hooks lie in
 * one state for the whole program.
 */
#include "framework/ui/text_manager.h"

#include "framework/ui/text_hyphenation.h"
#include "platform/core/loop.h"

namespace QRVFW::uGUI {
namespace {

using platform::Ref;

struct State {
  bool initialized = false;
  std::vector<Icon> icons;
  std::vector<TextManager::Color> colors;
  TextManager::Hooks hooks;
};
State state;
// Registered while the program starts; state is declared above and so is made first.
const bool kReset = (platform::Loop::atReset([] { state = {}; }), true);

std::string openingTag(const platform::Color& color) {
  std::string tag = "<color=#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    int byte = static_cast<int>(std::clamp(part, 0.f, 1.f) * 255);
    tag += "0123456789abcdef"[byte >> 4];
    tag += "0123456789abcdef"[byte & 15];
  }
  return tag + ">";
}

// What stands for a tag in the text; none leaves it as it is. An icon leaves an unseen place of its size.
std::optional<std::string> replacement(std::string_view key, std::vector<std::string>& icons) {
  if (key.starts_with("icon=")) {
    // Names without an icon are kept as well, so that names and places match one to one.
    icons.emplace_back(key.substr(5));
    return "<color=#00000000>[+]</color>";
  }
  if (!key.starts_with("color=")) return {};
  key.remove_prefix(6);
  if (key == "end") return "</color>";
  auto color = std::ranges::find(state.colors, key, &TextManager::Color::key);
  return color == state.colors.end() ? std::optional<std::string>() : openingTag(color->value);
}

enum class Way { Set, Add };

template <class Expand>
void show(const Ref<TextWithPictures>& text, Way way, Expand expand) {
  std::vector<std::string> icons;
  // Show gets the names for the whole text, so adding begins with those already there.
  if (way == Way::Add) icons = text->pictureNames();
  Text::Manager::OnCustomKeyword(
      [&](std::string_view, std::string_view key) { return replacement(key, icons); });
  std::string shown = expand();
  // The hook refers to icons on this stack, so it must be gone before show returns.
  Text::Manager::OnCustomKeyword(nullptr);
  text->Show(icons, [&] {
    // Text() is the text as given; adding to the shown one would keep its line feeds for good.
    if (auto lines = text->component<TextHyphenation>())
      lines->SetText(way == Way::Add ? lines->Text() + shown : shown);
    else if (way == Way::Add)
      text->AddTexts(shown);
    else
      text->setText(shown);
  });
}

}  // namespace

TextManager::Hooks& TextManager::hooks() { return state.hooks; }

void TextManager::Initialize(std::vector<Icon> icons, std::vector<Color> colors) {
  if (std::exchange(state.initialized, true)) return;
  // The loop below reads the sprite's name, so icons without a sprite must go first.
  std::erase_if(icons, [](const Icon& icon) { return !icon.sprite; });
  for (Icon& icon : icons)
    if (icon.name.empty()) icon.name = icon.sprite->name;
  state.icons = std::move(icons);
  state.colors = std::move(colors);
}

void TextManager::Terminate() { state.initialized = false; }

void TextManager::SetText(const Ref<TextWithPictures>& text, std::string_view key, const Text::Args& args) {
  show(text, Way::Set, [&] { return Text::Manager::GetText(key, args); });
}
void TextManager::SetTextRaw(const Ref<TextWithPictures>& text, std::string_view raw) {
  show(text, Way::Set, [&] { return Text::Manager::Process(raw); });
}
void TextManager::AddTextRaw(const Ref<TextWithPictures>& text, std::string_view raw) {
  show(text, Way::Add, [&] { return Text::Manager::Process(raw); });
}

bool TextManager::ContainsIcon(const std::shared_ptr<platform::Sprite>& sprite) {
  return std::ranges::find(state.icons, sprite, &Icon::sprite) != state.icons.end();
}

const Icon* TextManager::FindIcon(std::string_view name) {
  auto icon = std::ranges::find(state.icons, name, &Icon::name);
  // Points into state.icons, so a later Initialize or a reset makes it invalid.
  return icon == state.icons.end() ? nullptr : &*icon;
}

}  // namespace QRVFW::uGUI
