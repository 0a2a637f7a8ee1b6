/*
 * Draws the Gui's widgets with Dear ImGui over the whole screen. pass runs the caller's function
 * inside one ImGui frame and window, where the widgets take input and fill draw lists; paint then
 * copies those lists, in the same frame, onto a plane in front of the topmost camera. Groups and
 * scroll areas live on the stack open_, so begin must be matched by end and beginScroll by
 * endScroll. Signs the font lacks are gathered while texts are written and baked at the start of
 * the next pass.
 */
#define IMGUI_DEFINE_MATH_OPERATORS
#include <ft2build.h>
#include <imgui/imgui.h>
#include <imgui/imgui_freetype.h>
#include <imgui/imgui_internal.h>
#include <imgui/imgui_stdlib.h>
#include FT_FREETYPE_H

#include <map>

#include "framework/debug/gui.h"
#include "platform/input/input.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/services/device.h"
#include "platform/text/font.h"

namespace QRVFW::Common {

using platform::Camera;
using platform::Input;
using platform::kScreenSize;
using platform::Texture;
using platform::Vec2;
using platform::Vec3;

namespace {

constexpr float kLine = 1.45f;    // a line's height, as a part of the font size
constexpr float kBakedSize = 26;  // at which the glyphs are drawn, on a screen of the usual size
constexpr ImU32 kPlain = IM_COL32(64, 72, 96, 255), kHeld = IM_COL32(112, 146, 190, 255), kText = 0xFFFFFFFF;
const ImVec2 kPadding(12, 4);

ImVec2 toIm(Vec2 v) { return {v.x, v.y}; }
// A side of 0 or less takes the needed length: {200, 0} with 90 by 30 needed gives 200 by 30.
ImVec2 filled(GuiSize size, ImVec2 needed) {
  return {size.width > 0 ? size.width : needed.x, size.height > 0 ? size.height : needed.y};
}

// The widgets over the whole screen, above all that the cameras show.
class ScreenGui final : public Gui {
 public:
  void pass(const std::function<void()>& draw) override;
  void leave() override;
  void paint(const Camera& camera) const;

  void begin(Group group, GuiSize size) override;
  void end() override;
  void beginScroll(Vec2& position, GuiSize size) override;
  void endScroll() override;
  void space(float height) override;
  Vec2 room() const override;
  Vec2 measure(const std::string& text, const GuiStyle& style) const override;

  void label(const std::string& text, const GuiStyle& style, GuiSize size) override;
  bool button(const std::string& text, const GuiStyle& style, GuiSize size) override;
  bool toggle(bool value, const std::string& text, const GuiStyle& style, GuiSize size) override;
  std::string textField(const std::string& text, const GuiStyle& style, GuiSize size) override;
  float slider(float value, float min, float max, const GuiStyle& bar, const GuiStyle& thumb) override;

 private:
  struct Open {
    Group group;
    GuiSize size;
    ImVec2 start;
    // Points at the caller's variable, which must live until endScroll; being set, it also tells
    // pass which of the two ends to call.
    Vec2* scroll = nullptr;  // of what scrolls
    ImGuiID id = 0;
    bool isEmpty = true;
  };
  // The widget's number on its page tells it apart.
  struct Widget {
    // count_ starts at 0 in each pass and labels don't raise it. A widget keeps its ID, and with
    // it a press or the focus, only while as many counted widgets come before it as in the last
    // pass.
    explicit Widget(ScreenGui& gui) {
      gui.place();
      ImGui::PushID(gui.page);
      ImGui::PushID(gui.count_++);
    }
    ~Widget() { ImGui::PopID(), ImGui::PopID(); }
    Widget(const Widget&) = delete;
  };

  static void prepare();
  static void bakeFont();
  static void learn(const std::string& text);
  static void readInput();
  void place();
  ImGuiID scrollId();
  bool press(ImVec2 size);
  void fill(const GuiStyle& style, bool held);
  static void write(const std::string& text, const GuiStyle& style, ImVec2 from, ImVec2 to);
  static void drag();

  std::vector<Open> open_;
  int count_ = 0;
  bool writes_ = false;                                // into a text field
  std::int64_t frame_ = -1;                            // in which the last pass was
  std::vector<std::shared_ptr<Texture>> backgrounds_;  // of that pass
  std::map<ImGuiID, float> heights_;                   // of what scrolls, in the pass before
};

ScreenGui& screen() {
  static ScreenGui& gui = *new ScreenGui;
  return gui;
}

using Key = platform::EditKey::Key;
// Ours and those of the library.
constexpr std::pair<Key, ImGuiKey> kKeys[] = {
    {Key::Left, ImGuiKey_LeftArrow}, {Key::Right, ImGuiKey_RightArrow},
    {Key::Up, ImGuiKey_UpArrow},     {Key::Down, ImGuiKey_DownArrow},
    {Key::Home, ImGuiKey_Home},      {Key::End, ImGuiKey_End},
    {Key::Delete, ImGuiKey_Delete},  {Key::Backspace, ImGuiKey_Backspace},
    {Key::Enter, ImGuiKey_Enter},    {Key::Tab, ImGuiKey_Tab},
    {Key::SelectAll, ImGuiKey_A},    {Key::Copy, ImGuiKey_C},
    {Key::Cut, ImGuiKey_X},          {Key::Paste, ImGuiKey_V}};

// What the font can write: the usual signs, and others from the pass after the one that shows them.
ImFontGlyphRangesBuilder signs;
// Set by learn and cleared by bakeFont. The atlas can't be rebuilt while an ImGui frame is under
// way, so pass looks at this before NewFrame.
bool hasNewSigns = false;

// After all others, the blur as well.
const platform::Drawer kDrawer(2000, [](const Camera& camera) { screen().paint(camera); });

// ---------------------------------------------------------------- the start

void ScreenGui::prepare() {
  if (ImGui::GetCurrentContext()) return;
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  // Promises that VtxOffset is heeded, as paint does; a draw list may then hold more vertices than
  // a 16-bit index reaches.
  io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
  io.GetClipboardTextFn = [](void*) {
    static std::string text;
    text = platform::DeviceService::get().clipboard();
    return text.c_str();
  };
  io.SetClipboardTextFn = [](void*, const char* text) { platform::DeviceService::get().setClipboard(text); };
  for (auto& [key, theirs] : kKeys) io.KeyMap[theirs] = static_cast<int>(key);
  ImGuiStyle& style = ImGui::GetStyle();
  style.WindowPadding = {0, 0};
  style.ItemSpacing = {0, 4};
  style.FramePadding = kPadding;
  style.WindowBorderSize = 0;
  style.ScrollbarSize = 28;
  style.GrabMinSize = 40;
  constexpr ImWchar kSymbols[] = {0x2010, 0x203F, 0x2190, 0x2193, 0x25A0, 0x25CF,
                                  0x2605, 0x2606, 0x266A, 0x266A, 0};
  signs.AddRanges(io.Fonts->GetGlyphRangesJapanese());
  signs.AddRanges(kSymbols);
  bakeFont();
}

void ScreenGui::learn(const std::string& text) {
  unsigned sign;
  for (const char* at = text.c_str(); *at;) {
    at += ImTextCharFromUtf8(&sign, at, nullptr);
    // The order of the tests matters: GetBit may only be asked for code points that the builder's
    // bit set reaches. Control characters such as line breaks have no glyph to bake.
    if (sign < ' ' || sign > IM_UNICODE_CODEPOINT_MAX || signs.GetBit(sign)) continue;
    signs.SetBit(sign);
    hasNewSigns = true;
  }
}

void ScreenGui::bakeFont() {
  // The atlas keeps a pointer to the ranges and doesn't copy them, so they must live as long as
  // the font.
  static ImVector<ImWchar> ranges;
  ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
  hasNewSigns = false;
  fonts.Clear();
  ranges.clear();
  signs.BuildRanges(&ranges);
  FT_Face face = platform::Font::bold().face();
  fonts.FontBuilderIO = ImGuiFreeType::GetBuilderForFreeType();
  fonts.Flags |= ImFontAtlasFlags_NoBakedLines;
  if (face) {
    ImFontConfig config;
    // The bytes belong to the FreeType face; without this the atlas would free them.
    config.FontDataOwnedByAtlas = false;
    // The glyphs are baked 26 * 1.45 = 37.7 pixels high, on a screen of twice the usual height
    // 75.4; smaller screens keep 37.7.
    float scale = std::max(platform::Window::drawnSize().y / kScreenSize.y, 1.f);
    fonts.AddFontFromMemoryTTF(face->stream->base, static_cast<int>(face->stream->size),
                               kBakedSize * kLine * scale, &config, ranges.Data);
  } else {
    fonts.AddFontDefault();
  }
  unsigned char* pixels;
  int width, height;
  fonts.GetTexDataAsAlpha8(&pixels, &width, &height);
  static std::shared_ptr<Texture> texture;
  texture = Texture::makeAlpha(width, height);
  texture->update(0, 0, width, height, {pixels, static_cast<std::size_t>(width) * height});
  fonts.SetTexID(texture.get());
  fonts.ClearTexData();
}

// ---------------------------------------------------------------- a pass

void ScreenGui::readInput() {
  ImGuiIO& io = ImGui::GetIO();
  Vec2 size = platform::Window::drawnSize(), finger = Input::pointer() / kScreenSize;
  io.DisplaySize = toIm(size);
  // ImGui asserts that time moves on between frames, so a delta of 0 becomes 0.001.
  io.DeltaTime = std::max(platform::Clock::unscaledDelta(), 0.001f);
  // Input counts y from below, ImGui from above: a finger at (0.25, 0.75) of a 1080 by 1920
  // display is at (270, 480).
  io.MousePos = {finger.x * size.x, (1 - finger.y) * size.y};
  io.MouseDown[0] = Input::pointerHeld();
  io.MouseWheel = static_cast<float>(-Input::wheel());

  std::ranges::fill(io.KeysDown, false);
  io.KeyCtrl = io.KeyShift = false;
  for (auto& typed : Input::keys()) {
    if (typed.key == Key::Text) {
      io.AddInputCharactersUTF8(typed.text.c_str());
      continue;
    }
    io.KeysDown[static_cast<int>(typed.key)] = true;
    io.KeyShift |= typed.shift;
    // Relies on SelectAll, Copy, Cut and Paste being the last of the keys: to ImGui they are A, C,
    // X and V with Ctrl.
    io.KeyCtrl |= typed.key >= Key::SelectAll;
  }
}

void ScreenGui::pass(const std::function<void()>& draw) {
  prepare();
  if (hasNewSigns) bakeFont();
  readInput();
  count_ = 0, frame_ = platform::Clock::frame();
  // The draw lists of the last pass point at these textures, so they are let go only now, before
  // new lists are made.
  backgrounds_.clear();
  ImGui::NewFrame();
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
  ImGui::SetNextWindowBgAlpha(0.8f);
  ImGui::Begin("menu", nullptr,
               ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove);
  draw();
  // Where something was thrown they are still open.
  while (!open_.empty()) open_.back().scroll ? endScroll() : end();
  ImGui::End();
  ImGui::Render();
  bool writes = ImGui::GetIO().WantTextInput;
  if (std::exchange(writes_, writes) != writes) Input::setTakesText(writes);
}

// Without this writes_ would stay set once the passes stop, and Input would go on taking text. If
// nothing was ever drawn there is no context yet.
void ScreenGui::leave() {
  if (ImGui::GetCurrentContext()) ImGui::ClearActiveID();
  if (std::exchange(writes_, false)) Input::setTakesText(false);
}

void ScreenGui::paint(const Camera& camera) const {
  // Lists from an earlier frame aren't painted. As frame_ starts at -1, this also keeps
  // GetDrawData from being asked before the first pass.
  if (frame_ != platform::Clock::frame()) return;
  const Camera* topmost = nullptr;
  for (auto& other : Camera::all())
    if (!other->target() && other->viewport() == platform::Box{0, 0, 1, 1}) topmost = other.get();
  // Only the last camera that fills the whole screen paints, so the menu is drawn once however
  // many cameras there are.
  if (&camera != topmost) return;

  const ImDrawData& data = *ImGui::GetDrawData();
  // Pixels of the display stand on a plane in front of the camera.
  float depth = camera.orthographic() ? (camera.near() + camera.far()) / 2 : camera.near() * 2;
  auto at = [&](float x, float y) { return camera.screenToWorld(Vec3(Vec2(x, y) * kScreenSize, depth)); };
  // right and down are the steps in the world for one pixel: on a plane 5 units wide a display of
  // 1000 pixels gives 0.005 to the right.
  Vec3 origin = at(0, 1), right = (at(1, 1) - origin) / data.DisplaySize.x,
       down = (at(0, 0) - origin) / data.DisplaySize.y;
  // Takes pixels to the world, for the clip boxes. The cross product is the third axis, without
  // which the matrix would have no inverse.
  platform::Mat4 plane(platform::Vec4(right, 0), platform::Vec4(down, 0),
                       platform::Vec4(glm::cross(right, down), 0), platform::Vec4(origin, 1));

  platform::Renderer::setHidden(false);
  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList& list = *data.CmdLists[i];
    for (const ImDrawCmd& command : list.CmdBuffer) {
      ImVec4 box = command.ClipRect;
      // ClipRect holds two corners, Clip takes a corner and a size: (10, 20, 110, 70) becomes (10,
      // 20, 100, 50).
      platform::Clip clip(plane, {box.x, box.y, box.z - box.x, box.w - box.y});
      auto corners = platform::Renderer::add(static_cast<const Texture*>(command.GetTexID()), nullptr,
                                             command.ElemCount, clip);
      const ImDrawIdx* index = &list.IdxBuffer[static_cast<int>(command.IdxOffset)];
      for (auto& corner : corners) {
        const ImDrawVert& from = list.VtxBuffer[static_cast<int>(command.VtxOffset) + *index++];
        corner = {origin + right * from.pos.x + down * from.pos.y, {from.uv.x, 1 - from.uv.y}, from.col};
      }
    }
  }
}

// ---------------------------------------------------------------- groups

// Where the next widget stands.
void ScreenGui::place() {
  if (open_.empty()) return;
  // In a row each widget but the first goes beside the one before it; in other groups ImGui's own
  // step to the next line stands.
  if (open_.back().group == Group::Row && !open_.back().isEmpty) ImGui::SameLine();
  open_.back().isEmpty = false;
}

void ScreenGui::begin(Group group, GuiSize size) {
  // Comes before the push, so that the group counts as one widget of its parent.
  place();
  open_.push_back({group, size, ImGui::GetCursorScreenPos()});
  ImGui::BeginGroup();
}

void ScreenGui::end() {
  Open group = open_.back();
  open_.pop_back();
  ImVec2& reach = ImGui::GetCurrentWindow()->DC.CursorMaxPos;
  // Raises the group to its asked size but never shrinks it: from (10, 20) with size (200, 0) and
  // content to (90, 60) it reaches (210, 60).
  reach = ImMax(reach, group.start + ImVec2(group.size.width, group.size.height));
  ImGui::EndGroup();
  if (group.group == Group::Box)
    ImGui::GetWindowDrawList()->AddRect(ImGui::GetItemRectMin(), ImGui::GetItemRectMax(), kHeld);
}

// The child window has its own ID stack, so the widget's IDs must be popped before BeginChild;
// hence the ID is made here and handed over.
ImGuiID ScreenGui::scrollId() {
  Widget widget(*this);
  return ImGui::GetID("scroll");
}

void ScreenGui::beginScroll(Vec2& position, GuiSize size) {
  constexpr float kLeast = 150;
  ImGuiID id = scrollId();
  float left = std::max(ImGui::GetContentRegionAvail().y, kLeast);
  auto height = heights_.find(id);
  // The content's height is known only from the last pass. With 600 pixels left and content of
  // 240, the first pass takes 600 and later ones 240.
  ImVec2 area = filled(size, {0, height == heights_.end() ? left : std::min(height->second, left)});
  area.x = std::min(area.x, ImGui::GetContentRegionAvail().x);
  ImGui::BeginChild(id, area);
  // The caller's position counts only when the area appears; afterwards ImGui holds the scroll and
  // endScroll writes it back.
  if (ImGui::IsWindowAppearing()) ImGui::SetScrollY(position.y);
  open_.push_back({Group::Column, size, ImGui::GetCursorScreenPos(), &position, id});
}

void ScreenGui::endScroll() {
  Open area = open_.back();
  open_.pop_back();
  heights_[area.id] = ImGui::GetCurrentWindow()->DC.CursorMaxPos.y - area.start.y + 1;
  drag();
  *area.scroll = {ImGui::GetScrollX(), ImGui::GetScrollY()};
  ImGui::EndChild();
}

// A finger moves what lies under it; the button on which it came down isn't pressed then.
void ScreenGui::drag() {
  constexpr float kTap = 12;
  ImGuiWindow* window = ImGui::GetCurrentWindow();
  ImVec2 way = ImGui::GetMouseDragDelta(0, 0);
  // Less than 12 pixels is still a tap, and a mostly sideways way is left to sliders.
  bool moves = ImGui::IsMouseDragging(0, kTap) && std::abs(way.y) > std::abs(way.x);
  if (!moves || !window->InnerRect.Contains(ImGui::GetIO().MouseClickedPos[0])) return;
  if (ImGui::GetActiveID() == ImGui::GetWindowScrollbarID(window, ImGuiAxis_Y)) return;
  ImGui::ClearActiveID();
  // The content follows the finger: 10 pixels up take the scroll from 100 to 110.
  ImGui::SetScrollY(ImGui::GetScrollY() - ImGui::GetIO().MouseDelta.y);
}

void ScreenGui::space(float height) {
  place();
  ImGui::Dummy({0, height});
}

Vec2 ScreenGui::room() const {
  ImVec2 size = ImGui::GetContentRegionAvail();
  return {size.x, size.y};
}

Vec2 ScreenGui::measure(const std::string& text, const GuiStyle& style) const {
  prepare();
  ImFont* font = ImGui::GetIO().Fonts->Fonts[0];
  ImVec2 size = font->CalcTextSizeA(static_cast<float>(style.fontSize) * kLine, FLT_MAX, 0, text.c_str());
  return {std::ceil(size.x) + kPadding.x, std::ceil(size.y)};
}

// ---------------------------------------------------------------- widgets

bool ScreenGui::press(ImVec2 size) { return ImGui::InvisibleButton("press", ImMax(size, ImVec2(1, 1))); }

void ScreenGui::fill(const GuiStyle& style, bool held) {
  // This is the last item's rectangle, so fill must follow press at once. The 2 pixels keep
  // neighbours in a row apart, since ItemSpacing.x is 0.
  ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax() - ImVec2(2, 0);
  ImDrawList& list = *ImGui::GetWindowDrawList();
  // The draw list keeps a bare pointer, so backgrounds_ holds the image until the next pass.
  if (style.background && !held)
    list.AddImage(backgrounds_.emplace_back(style.background).get(), from, to);
  else
    list.AddRectFilled(from, to, held ? kHeld : kPlain);
}

void ScreenGui::write(const std::string& text, const GuiStyle& style, ImVec2 from, ImVec2 to) {
  learn(text);
  ImFont* font = ImGui::GetFont();
  // The wrap width is at least 1, since 0 means no wrapping to ImGui.
  float size = static_cast<float>(style.fontSize) * kLine, wrap = std::max(to.x - from.x, 1.f);
  ImVec2 taken = font->CalcTextSizeA(size, FLT_MAX, wrap, text.c_str());
  // Text 40 high in a box of 100 moves down by 30; text too large for the box starts at its edge.
  if (style.anchor != GuiStyle::Anchor::UpperLeft) from.y += std::max((to.y - from.y - taken.y) / 2, 0.f);
  if (style.anchor == GuiStyle::Anchor::MiddleCenter) from.x += std::max((to.x - from.x - taken.x) / 2, 0.f);
  ImGui::GetWindowDrawList()->AddText(font, size, from, kText, text.c_str(), nullptr, wrap);
}

void ScreenGui::label(const std::string& text, const GuiStyle& style, GuiSize size) {
  place();
  // The same inset as in write: a label 200 wide wraps at 194 in both, so the lines measured are
  // those drawn.
  float wrap = (size.width > 0 ? size.width : ImGui::GetContentRegionAvail().x) - kPadding.x / 2;
  ImVec2 needed = ImGui::GetFont()->CalcTextSizeA(static_cast<float>(style.fontSize) * kLine, FLT_MAX, wrap,
                                                  text.c_str());
  ImGui::Dummy(filled(size, {std::ceil(needed.x) + kPadding.x, needed.y}));
  write(text, style, ImGui::GetItemRectMin() + ImVec2(kPadding.x / 2, 0), ImGui::GetItemRectMax());
}

bool ScreenGui::button(const std::string& text, const GuiStyle& style, GuiSize size) {
  Widget widget(*this);
  ImVec2 needed = toIm(measure(text, style)) + kPadding + kPadding;
  if (text.empty()) needed.x = ImGui::GetContentRegionAvail().x;
  bool clicked = press(filled(size, needed));
  fill(style, ImGui::IsItemActive());
  write(text, style, ImGui::GetItemRectMin() + ImVec2(kPadding.x, 0),
        ImGui::GetItemRectMax() - ImVec2(kPadding.x, 0));
  return clicked;
}

bool ScreenGui::toggle(bool value, const std::string& text, const GuiStyle& style, GuiSize size) {
  Widget widget(*this);
  float box = static_cast<float>(style.fontSize) * kLine;
  ImVec2 needed = toIm(measure(text, style)) + ImVec2(box + 2 * kPadding.x, 2 * kPadding.y);
  if (press(filled(size, needed))) value = !value;
  ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
  ImVec2 corner(from.x + kPadding.x / 2, (from.y + to.y - box) / 2);
  ImGui::GetWindowDrawList()->AddRectFilled(corner, corner + ImVec2(box, box),
                                            ImGui::IsItemActive() ? kHeld : kPlain);
  if (value)
    ImGui::RenderCheckMark(ImGui::GetWindowDrawList(), corner + ImVec2(box, box) * 0.2f, kText, box * 0.6f);
  write(text, style, {corner.x + box + kPadding.x / 2, from.y}, to);
  return value;
}

std::string ScreenGui::textField(const std::string& text, const GuiStyle& style, GuiSize size) {
  Widget widget(*this);
  std::string written = text;
  learn(text);
  // InputText writes in the window's font, which is scaled for it: size 20 with glyphs baked at
  // 37.7 gives 29 / 37.7 = 0.77. It is set back afterwards, as the scale would hold for the rest
  // of the window.
  ImGui::SetWindowFontScale(static_cast<float>(style.fontSize) * kLine / ImGui::GetFont()->FontSize);
  // The field's height is the font size plus twice the padding: 60 asked and 29 for the font leave
  // 15.5 each.
  float padding = std::max((size.height - ImGui::GetFontSize()) / 2, 0.f);
  ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {kPadding.x, padding});
  ImGui::SetNextItemWidth(size.width > 0 ? size.width : ImGui::GetContentRegionAvail().x);
  ImGui::InputText("##text", &written);
  ImGui::PopStyleVar();
  ImGui::SetWindowFontScale(1);
  return written;
}

float ScreenGui::slider(float value, float min, float max, const GuiStyle& bar, const GuiStyle&) {
  Widget widget(*this);
  ImGui::SetWindowFontScale(static_cast<float>(bar.fontSize) * kLine / ImGui::GetFont()->FontSize);
  ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x - kPadding.x);
  ImGui::SliderFloat("##slider", &value, min, max);
  ImGui::SetWindowFontScale(1);
  return value;
}

}  // namespace

Gui& Gui::current() { return standIn ? *standIn : screen(); }

}  // namespace QRVFW::Common
