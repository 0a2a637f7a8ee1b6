/*
 * Builds the stage in one pass, InitGacha, which start() calls once Init has been given the cards.
 * It asks for idols, pictures and templates, and fills m_mainPhotos and m_photoInfos, one entry
 * for each photo in the same order, for update() to use. Loads end in callbacks that carry a
 * loading_.one(); waitForLoads stands by until loading_.any() is false and the idols are ready,
 * then lets the stage be seen and sets m_isLoadEnd. The order inside InitGacha counts, because
 * later steps read what earlier ones swapped, clamped or appended.
 */
#include "framework/core/time.h"
#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/chara/sd_load_manager.h"
#include "game/data/context.h"
#include "game/shop/staging/gacha_art_manager.h"
#include "game/shop/staging/stage_textures.h"
#include "platform/render/material.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"
#include "platform/values/format.h"
#include "platform/values/random.h"

KNOWN(GachaStageScriptableObject)

using platform::Vec3;

namespace {

using Node = platform::Ref<platform::Node>;

// Who stands where in front of the town, from left to right; 0 is nobody.
struct Slot {
  int chara = 0, controller = 0;
  float x = 0;
};
// Row 0 is unit 1. An x that is left out is 0, the middle of the slot's own place.
constexpr std::array<std::array<Slot, 5>, 5> kCast{{
    {{{1, 1, -0.2f}, {2, 1, -0.18f}, {4, 1}, {3, 4}, {5, 3}}},
    {{{}, {7, 2}, {8, 4}, {6, 1}, {9, 1}}},
    {{{10, 2, -0.6f}, {}, {11, 1}, {12, 4}, {13, 3}}},
    {{{}, {14, 1, -0.5f}, {}, {15, 2}, {16, 3}}},
    {{{}, {17, 3, -0.3f}, {18, 1, -0.3f}, {}, {}}},
}};
constexpr float kCastScale = 0.83f;

// The wheel's parts, and which of the month's pictures each of them wears.
struct WheelPart {
  const char* name;
  int picture;
};
// There are eleven parts because the loops over them run to kMost; another number of parts needs
// another bound. Both skies wear picture 0 and both grasses picture 3, so m_bg is read from 0 to
// 8.
constexpr WheelPart kWheel[] = {{"sky", 0},    {"sky2", 0},   {"city", 1},    {"road", 2},
                                {"grass", 3},  {"shuso", 4},  {"fukurou", 5}, {"build2", 6},
                                {"build1", 7}, {"build3", 8}, {"grass2", 3}};

int clothesOf(int style) {
  using Rules = QRVFW::Server::GameDef;
  return style == Rules::GACHA_STYLE_IDOL ? 100 : style == Rules::GACHA_STYLE_UNIFORM_S ? 700 : 600;
}

void write(const platform::Node& made, const std::string& path, const std::string& text) {
  auto found = made.find(path);
  if (auto shown = found ? found->component<platform::Text>() : nullptr) shown->setText(text);
}

platform::Ref<platform::RawImage> imageAt(const platform::Node& made, const std::string& path) {
  auto found = made.find(path);
  return found ? found->component<platform::RawImage>() : nullptr;
}

// One of its own, so that what is set there changes no other.
std::shared_ptr<platform::Material> ownPaint(const std::shared_ptr<platform::Material>& paint) {
  return std::make_shared<platform::Material>(paint ? *paint : platform::Material());
}

}  // namespace

void GachaArtManager::InitGacha() {
  // The smallest wins: the default of 11 with 10 cards gives 10. The arrays hold kMost, and
  // fillPresentation reads a card for each photo.
  m_count = std::min({m_count, kMost, static_cast<int>(m_carddatas.size())});
  if (m_count <= 0) {  // nothing to show, and nobody shall wait for it
    m_isLoadEnd = true;
    return SetEnd();
  }
  if (auto photos = node().find("photo01")) {
    photos->setActive(false);  // until all is there
    if (auto canvas = photos->component<platform::Canvas>())
      canvas->setCamera(QRVFW::uGUI::Manager::CameraUI());
  }
  window_ = node().find("photo01/ui_base_window");
  BuildCharacters();
  // Has to come before addPhotoInfo, which notes each photo's position and scale as the place it
  // starts from.
  arrangePhotos();
  loadEffects();
  loadBirthday();
  for (int i = 0; i < m_count; ++i) {
    // Checked before use, since the class picks templates, paints and pictures from arrays of
    // three.
    if (m_rarity[i] < 0 || m_rarity[i] >= kClasses) m_rarity[i] = 0;
    addPresentation(i);
    addPhotoInfo(i);
  }
  GetEffectPositions();
  for (int i = 0; i < std::ssize(m_special); ++i)
    if (m_special[i]) m_special[i]->setActive(i + 1 == static_cast<int>(m_specialType));
  takeWheel();
  // Comes last, when the loads above have been asked for; sooner, there might be nothing to wait
  // for yet and the stage would count as complete.
  startRoutine(waitForLoads());
}

// ---------------------------------------------------------------- who is there

void GachaArtManager::BuildCharacters() {
  const int any = static_cast<int>(kCast.size()) + 1;
  const int unit = m_unit == -1 ? platform::Random::range(1, any) : m_unit;
  // Units count from 1 to 5: unit 3 takes kCast[2], and a number outside, such as 0 or 6, takes
  // the last row.
  const auto& cast = kCast[unit >= 1 && unit < any ? unit - 1 : kCast.size() - 1];
  std::vector<Vexa::Common::CharaModelData> orders;
  for (std::size_t i = 0; i < cast.size(); ++i) {
    const Slot& slot = cast[i];
    if (!m_positions[i]) continue;
    m_positions[i]->setActive(slot.chara != 0);
    if (slot.chara == 0) continue;
    auto place = [this, i, x = slot.x](const Ref<Vexa::Common::SDCharacter>& idol) {
      idol->node().setLocalScale(Vec3(kCastScale));
      idol->node().setLocalPosition({x, 0, 0});
      if (auto shadow = m_positions[i]->find("shadow")) shadow->setLocalPosition({x, 0, 0});
      m_charas[i] = idol;
    };
    // posId counts the idols ordered, not the slots: unit 4 fills slots 1, 3 and 4, and with all
    // places there its idols get 0, 1 and 2.
    orders.push_back({.modelId = clothesOf(m_cloth),
                      .charId = slot.chara,
                      .posId = static_cast<int>(orders.size()),
                      .ctlName = platform::format("ctl_gacha_D_{0}.controller", slot.controller),
                      .parent = m_positions[i],
                      .act = {this, place}});
  }
  // Leaving Wait is what waitForLoads looks for. Without a loader it happens at once, and the
  // shoot goes on without idols.
  auto ready = [this] { m_status = GachaStatus::Intro; };
  auto loader = component<Vexa::Common::SDLoadManager>();
  loader ? loader->GroupLoadData(orders, {this, ready}) : ready();
}

// ---------------------------------------------------------------- photos

// One or two hang in the middle, larger.
void GachaArtManager::arrangePhotos() {
  constexpr float kTwo = 0.8f, kOne = 1;
  // Two photos hang at places 7 and 8, a single one at place 9. Swapping them to the front lets
  // the other code count from 0 to m_count; GetEffectPositions has to match these numbers.
  if (m_count == 2) {
    SwapPhoto(0, 7);
    SwapPhoto(1, 8);
  } else if (m_count == 1) {
    SwapPhoto(0, 9);
  }
  for (int i = 0; i < m_count && m_count <= 2; ++i)
    if (m_photos[i]) m_photos[i]->setLocalScale(Vec3(m_count == 2 ? kTwo : kOne));
}

void GachaArtManager::addPresentation(int index) {
  auto made = platform::Node::copy(m_timelines[m_rarity[index]], m_transform);
  for (auto& canvas : made->componentsBelow<platform::Canvas>(true))
    canvas->setCamera(QRVFW::uGUI::Manager::CameraUI());
  if (!m_debug) fillPresentation(*made, index);
  made->setActive(false);
  // Appended, so this must be called for each index in order, and before addPhotoInfo, which looks
  // up m_mainPhotos[index].
  m_mainPhotos.push_back(made);
}

void GachaArtManager::fillPresentation(const platform::Node& made, int index) {
  const std::string status = "anim_root/03_sign_name_rarity/root_status/", name = status + "root_name/";
  const CardData& card = *m_carddatas[index];
  auto group = card.group;
  write(made, name + "root_txt/txt_desc", card.base_data->name);
  write(made, name + "root_txt/txt_name", card.group_name());
  write(made, name + "root_txt/txt_name_sub", group ? group->name_sub : "");

  // Turns on as many children as the card has stars, from the first on: a rarity of 4 leaves the
  // fifth off.
  if (auto stars = made.find(status + "root_rarity"))
    for (int i = 0; platform::Node * star : stars->children()) star->setActive(i++ < card.base_data->rarity);

  // A photo of several idols has no unit and no signature, and one of them stands for all.
  auto master = Vexa::Context::data().basedata();
  auto idol = group ? master->GetCharaBase(group->id) : nullptr;
  // Units are told by the node's name in two digits: unit 3 is the child named 03. Without an idol
  // all of them are off.
  if (auto units = made.find(name + "root_collar"))
    for (platform::Node* unit : units->children())
      unit->setActive(idol && unit->name() == platform::format("{0:00}", idol->unit_id));
  show(imageAt(made, "anim_root/03_sign_name_rarity/raw_character/character"), card.icon_l(), GROUP);
  if (m_rarity[index] < kClasses - 1) return;
  write(made, "anim_root/01_font_silhouette/root_txt/txt_word_01", card.base_data->get_text);
  auto idols = card.chara_list();
  auto first = idols.empty() ? nullptr : master->GetCharaBase(idols[0]);
  show(imageAt(made, "anim_root/01_font_silhouette/raw_silhouette_01"),
       first ? "img_chara_" + first->alias + "_l_00_0" : "", GROUP);
  show(imageAt(made, status + "root_sign/raw_sign"), group ? group->sign : "", "CardImage");
}

void GachaArtManager::addPhotoInfo(int index) {
  // Added even when the photo itself is missing, so that m_photoInfos[i] stays the entry of photo
  // i.
  PhotoInfo& info = m_photoInfos.emplace_back();
  info.m_animator = m_mainPhotos[index]->componentBelow<platform::Animator>(true);
  auto& photo = m_photos[index];
  if (!photo) return;
  info.m_position = photo->localPosition();
  info.m_scale = photo->localScale();
  info.m_rotateTransform = photo->find("PhotoOriginal");

  const int kind = m_rarity[index];
  const bool isKnown = m_changes[index] && index < std::ssize(m_changeRarity);
  // A photo that rises may begin with another class's picture: with m_rarity 2 and m_changeRarity
  // 1 it wears pictures[1], while pictures[2] waits as _NextTex until rise sets _Weight to 1. For
  // the others both pictures are the same.
  const int first = isKnown ? std::clamp(m_changeRarity[index], 0, kClasses - 1) : kind;
  auto paint = [&](const char* path, const auto& paints, const auto& pictures) -> Paint {
    constexpr float kSeed = 20;
    auto side = imageAt(*photo, path);
    if (!side) return {};
    // Each side needs its own, because rise and comeNear later set values on the very material
    // that is returned here.
    side->setMaterial(ownPaint(paints[kind]));
    side->setTexture(pictures[first]);
    side->material()->set("_NextTex", pictures[kind]);
    side->material()->set("_Fuwafuwa", 1.f);
    side->material()->set("_Weight", 0.f);
    side->material()->set("_Seed", platform::Random::range(-kSeed, kSeed));
    return side->material();
  };
  info.m_material = paint("PhotoOriginal", m_materials, m_textures);
  info.m_ura = paint("PhotoOriginal/ura", m_backs, m_uraTextures);
}

void GachaArtManager::GetEffectPositions() {
  for (int i = 0; i < kMost; ++i)
    m_effectPositions[i] = node().find(platform::format("gacha/pos{0:D}", i + 1));
  // As in arrangePhotos.
  if (m_count == 1) m_effectPositions[0] = m_effectPositions[9];
  // Places are copied, not swapped like the photos: for two of them, entries 7 and 8, found as
  // pos8 and pos9, go to 0 and 1.
  if (m_count == 2) std::copy_n(m_effectPositions.begin() + 7, m_count, m_effectPositions.begin());
}

// ---------------------------------------------------------------- the town

void GachaArtManager::takeWheel() {
  m_wheel = node().find("gacha/gacha_wheel2");
  if (!m_wheel) return;
  for (int i = 0; i < kMost; ++i)
    if ((m_wheelMtrls[i] = imageAt(*m_wheel, kWheel[i].name)))
      m_wheelMtrls[i]->setMaterial(ownPaint(m_wheelMtrls[i]->material()));
  m_wheel->setActive(false);
  loadTemplate("gso_all.asset", "Prefabs/Gacha/gso_all", [this](const Node& found) {
    // dressWheel asks for its pictures while the callback around this one still holds its
    // loading_.one(), so the wait has no gap between the two.
    if (auto pictures = found->component<GachaStageScriptableObject>()) dressWheel(*pictures);
  });
}

void GachaArtManager::dressWheel(const GachaStageScriptableObject& pictures) {
  const int month = m_month >= 1 ? m_month : QRVFW::Common::Time::Manager::GetDateTime().month;
  for (int i = 0; i < kMost; ++i) {
    const std::string* name = &pictures.m_bg[kWheel[i].picture];
    // Each part falls back by itself: in month 12 it takes its name from list[11] if there is such
    // an entry and the name isn't empty, otherwise from the common m_bg.
    if (month <= std::ssize(pictures.list))
      if (auto& own = pictures.list[month - 1].m_bg[kWheel[i].picture]; !own.empty()) name = &own;
    show(m_wheelMtrls[i], *name, GROUP);
  }
}

// ---------------------------------------------------------------- loading

// Nothing is seen in its place until it comes, nor if it never does.
void GachaArtManager::show(const Ref<platform::RawImage>& image, const std::string& name, const char* group) {
  if (!image) return;
  image->setEnabled(false);
  if (name.empty()) return;
  auto arrived = [image, one = loading_.one()](const Picture& picture) {
    if (!image) return;
    image->setTexture(picture);
    image->setEnabled(true);
  };
  Vexa::MGCommonLoad<platform::Texture>(name + ".png", group, {this, arrived});
}

void GachaArtManager::loadTemplate(const std::string& file, const std::string& own,
                                   const std::function<void(const Node&)>& act) {
  auto arrived = [act, one = loading_.one()](const Node& found) {
    // What isn't found is passed over: an effect then stays null, and addEffect leaves it out.
    if (found) act(found);
  };
  LoadTemplate(file, own, GROUP, {this, arrived});
}

void GachaArtManager::loadEffects() {
  for (auto [name, effect] : {std::pair(&m_effectA_AB, &m_effectA), std::pair(&m_effectB_AB, &m_effectB),
                              std::pair(&m_effectC_AB, &m_effectC)})
    if (!name->empty())
      loadTemplate(*name + ".prefab", "Prefabs/Gacha/" + *name,
                   [effect](const Node& found) { *effect = found; });
}

void GachaArtManager::loadBirthday() {
  if (m_birthday.empty()) return;
  show(m_ri_footer, "gacha_birthday_bottom", GROUP);
  show(m_ri_header, "gacha_birthday_top", GROUP);
  show(m_ri_bday, m_birthday, GROUP);
}

// What can't be had counts as there.
platform::Routine GachaArtManager::waitForLoads() {
  while (loading_.any() || m_status == GachaStatus::Wait) co_yield platform::Wait{};
  m_isLoadEnd = true;
  if (m_wheel) m_wheel->setActive(true);
  if (auto photos = node().find("photo01")) photos->setActive(true);
  if (m_birthday.empty()) co_return;
  for (auto& part : {m_ri_footer, m_ri_header, m_ri_bday}) {
    if (!part) continue;
    part->node().setActive(true);
    // Turned on but still unseen, because intro raises the opacity from 0.
    part->setColor({1, 1, 1, 0});
  }
}
