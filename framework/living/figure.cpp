/*
 * Builds a figure from three descriptions: the model's layers, the character's everyday pieces
 * and, for other costumes, what differs in them. `Figure::read` loads them and lets a `Builder`
 * lay a grid of points over each layer's piece, where every point gets its depths and its shares
 * of each later movement. What never changes goes into bytes that `shape` hands out with the
 * triangles. Pieces that a costume shares with the everyday picture are noted while building, and
 * `pixels` copies them over when the picture is loaded.
 */
#include "framework/living/figure.h"

#include <pugixml.hpp>

#include <cmath>
#include <cstring>
#include <map>
#include <optional>
#include <sstream>

#include "framework/living/acting.h"
#include "framework/living/springs.h"
#include "platform/core/log.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/texture_pixels.h"

namespace QRVFW::Living {
namespace {

using platform::Log;
using platform::TexturePixels;
using platform::Vec2;
using platform::Vec4;

// In the order of `pose_`, which counts from 0; the names are also part of the names of pieces, as
// in "fore_chin".
constexpr const char* kPoses[] = {"rest", "heart", "chin", "raised"};

// From where to where on a figure something changes.
struct Span {
  // `from` may be the greater one, then the share grows upwards: for breath, 535 gives 0, 395
  // gives 0.5 and 255 gives 1. Shares aren't limited here, and both ends must differ.
  float from, to;
  float share(float at) const { return (at - from) / (to - from); }
};

// Heights, counted downwards from between the eyes.
constexpr Span kForehead{-42, -152}, kJaw{16, 166};  // where a face goes back
constexpr Span kNape{-60, 70};                       // from the depth at the crown to that at the nape
constexpr Span kCollar{107, 157};                    // below the neck, on which no light falls
constexpr Span kBreath{535, 255}, kShoulders{475, 305}, kWeight{365, 535};  // what each of them moves
// Ways to the side.
constexpr Span kHairBegins{60, 105}, kHairEnds{112, 152};  // where it lies around a face
constexpr Span kSprings{-130, 130};                        // the first and the last of them

constexpr float kFaceHalf = 92, kBodyHalf = 170;
constexpr float kFaceDeep = 85, kNeckDeep = 15;  // how far before the middle of the head they are
// How much of its roundness a face or body loses at its edge, how far beyond that it goes on, and the loss at
// the jaw.
constexpr float kEdge = 0.9f, kBeyond = 1.15f, kJawBack = 0.3f;
// A feature or an ornament is less round than the head below it, or its far half would be too narrow.
constexpr float kFeatureRound = 0.45f;
constexpr float kElbowLength = 44, kWristLength = 34;  // of the piece of an arm that bends there

// Reads up to the first thing that isn't a number. `other` only stands in when nothing was found,
// so callers resize the result before they index it.
std::vector<float> numbers(const pugi::xml_node& element, const char* name, std::vector<float> other = {}) {
  std::istringstream text(element.attribute(name).value());
  std::vector<float> found;
  for (float number; text >> number;) found.push_back(number);
  return found.empty() ? other : found;
}

std::optional<pugi::xml_document> load(const std::filesystem::path& file) {
  std::optional<pugi::xml_document> document(std::in_place);
  if (auto result = document->load_file(file.c_str()); !result) {
    Log::error("can't read " + file.string() + ": " + result.description());
    return {};
  }
  return document;
}

struct Piece {
  Vec4 box, place;  // left, top, right, bottom on the figure; x, y, width, height in the picture
  Vec2 lies{0, 1};  // around which x, and how round for its part of the head
};

// Works for one figure: the constructor gathers pieces and sizes, `build` adds the layers. It
// keeps nodes, not documents, so the documents have to live until `build` is done.
class Builder {
 public:
  // `worn` is what is listed of her clothes, when they aren't the everyday ones.
  Builder(const pugi::xml_node& drawn, const pugi::xml_node& worn, int pose)
      : drawn_(drawn), clothes_(worn ? worn : drawn), pose_(pose - 1) {
    for (auto piece : drawn.children("piece")) pieces_[piece.attribute("name").value()] = read(piece);
    // After the everyday pieces, since these replace them. One with a box is drawn anew; one
    // without keeps box and roundness, and only its place in the picture changes.
    for (auto piece : worn.children("piece")) {
      Piece& known = pieces_[piece.attribute("name").value()];
      if (piece.attribute("box"))
        known = read(piece);
      else
        borrow(known, read(piece).place);
    }
    // Of the picture that is worn, because all places are divided by it to get texture
    // coordinates.
    auto size = numbers(clothes_, "size", {1, 1});
    size.resize(2, 1);
    size_ = {size[0], size[1]};
    strands_ = numbers(drawn, "strands");
    leftMoves_ = std::string_view(drawn.attribute("arm").value()) == "left";
  }

  Figure build(const pugi::xml_node& model) {
    readLids();
    for (auto layer : model.children("layer")) {
      bool isFore = std::string_view(layer.attribute("name").value()) == "fore";
      if (isFore || std::string_view(layer.attribute("name").value()) == "arm")
        addArms(layer, isFore);
      else
        addBoth(layer);
    }
    // A hand at the chin lies before the face.
    for (auto layer : model.children("layer"))
      if (std::string_view(layer.attribute("name").value()) == "fore" && pose_ == 2)
        addArm(layer, true, leftMoves_, 2, Figure::Shown::Posed);
    // Moved out, so a builder can build only once.
    return std::move(figure_);
  }

 private:
  static Piece read(const pugi::xml_node& piece) {
    auto box = numbers(piece, "box", {0, 0, 0, 0}), place = numbers(piece, "place", {0, 0, 0, 0}),
         lies = numbers(piece, "lies", {0, 1});
    // Missing numbers become 0, and surplus ones are dropped.
    box.resize(4), place.resize(4), lies.resize(2);
    return {{box[0], box[1], box[2], box[3]}, {place[0], place[1], place[2], place[3]}, {lies[0], lies[1]}};
  }

  // Has to see the old place before it is overwritten: that is where the pixels come from. The
  // size is that of the new place, so a piece must be equally large in both pictures.
  void borrow(Piece& piece, Vec4 place) {
    // 5 becomes 8, and 8 stays 8. Only sizes are rounded; the corners have to be multiples of four
    // already.
    auto upToFour = [](float size) { return (static_cast<int>(size) + 3) / 4 * 4; };
    figure_.borrowed.push_back({.x = static_cast<int>(piece.place.x),
                                .y = static_cast<int>(piece.place.y),
                                .width = upToFour(place.z),
                                .height = upToFour(place.w),
                                .toX = static_cast<int>(place.x),
                                .toY = static_cast<int>(place.y)});
    piece.place = place;
  }

  void readLids() {
    pugi::xml_node lids = drawn_.child("lids");
    figure_.lids.half = lids.attribute("half").as_float(figure_.lids.half);
    for (auto [name, lid] : {std::pair("open", &figure_.lids.open),
                             {"low", &figure_.lids.low},
                             {"shut", &figure_.lids.shut},
                             {"smile", &figure_.lids.smile}}) {
      auto heights = numbers(lids, name);
      // A shorter list leaves the remaining heights at 0, a longer one is cut.
      std::copy_n(heights.begin(), std::min(heights.size(), lid->size()), lid->begin());
    }
  }

  void addBoth(const pugi::xml_node& layer) {
    std::string name = layer.attribute("name").value();
    if (layer.attribute("twice").as_bool()) add(layer, name, -1);
    add(layer, name, 1);
  }

  // The arm that doesn't move is there once, at rest. The other is added in its pose and raised,
  // to be switched while it waves; if its pose is the raised one, a single layer serves for both.
  void addArms(const pugi::xml_node& layer, bool isFore) {
    for (bool left : {true, false}) {
      if (left != leftMoves_) {
        addArm(layer, isFore, left, 0, Figure::Shown::Always);
        continue;
      }
      // The forearm at the chin is left to `build`, which adds it after all other layers.
      if (!isFore || pose_ != 2)
        addArm(layer, isFore, left, pose_, pose_ == 3 ? Figure::Shown::Always : Figure::Shown::Posed);
      if (pose_ != 3) addArm(layer, isFore, left, 3, Figure::Shown::Raised);
    }
  }

  // Finds the joints of this pose first, because `add` already uses them to weigh the points
  // around elbow and wrist.
  void addArm(const pugi::xml_node& layer, bool isFore, bool left, int pose, Figure::Shown shown) {
    for (auto joints : clothes_.children("joints")) {
      if (std::string_view(joints.attribute("pose").value()) != kPoses[pose]) continue;
      auto at = numbers(joints, "at");
      at.resize(6);
      joints_ = {Vec2(at[0], at[1]), Vec2(at[2], at[3]), Vec2(at[4], at[5])};
    }
    add(layer, std::string(isFore ? "fore_" : "arm_") + kPoses[pose], left ? -1 : 1,
        isFore ? Figure::Bend::Fore : Figure::Bend::None);
    // `add` appends a layer even if nothing was drawn for it, so the last one is surely this arm.
    figure_.layers.back().shown = shown;
    figure_.layers.back().joints = joints_;
  }

  static Figure::Bend bendOf(std::string_view name) {
    static const std::map<std::string_view, Figure::Bend> bends = {
        {"ear", Figure::Bend::Ear},          {"head", Figure::Bend::Head},
        {"extra", Figure::Bend::Extra},      {"white", Figure::Bend::White},
        {"iris", Figure::Bend::Iris},        {"lid_shade", Figure::Bend::LidShade},
        {"lash_low", Figure::Bend::LashLow}, {"crease", Figure::Bend::Crease},
        {"lash", Figure::Bend::Lash},        {"lash_single", Figure::Bend::LashSingle},
        {"brow", Figure::Bend::Brow},        {"mouth", Figure::Bend::Mouth},
        {"tongue", Figure::Bend::Tongue},    {"teeth", Figure::Bend::Teeth},
        {"lip_low", Figure::Bend::LipLow},   {"lip", Figure::Bend::Lip},
        {"tear", Figure::Bend::Tear},        {"blush", Figure::Bend::Blush}};
    // Names that aren't listed, like those of hair and clothes, have no bend of their own.
    auto found = bends.find(name);
    return found == bends.end() ? Figure::Bend::None : found->second;
  }

  // A layer as the model describes it.
  struct Sheet {
    // Whatever stands at or after White in the enumeration counts as a feature of the face, is
    // drawn around its own middle and needs `at`. New bends have to be sorted in accordingly.
    Sheet(const pugi::xml_node& element, Figure::Bend bend, int side, Vec2 lies)
        : bend(bend), side(side), isFeature(bend >= Figure::Bend::White), lies(lies) {
      auto pair = [&](const char* name, Vec2 other) {
        auto two = numbers(element, name, {other.x, other.y});
        two.resize(2, other.y);
        return Vec2(two[0], two[1]);
      };
      at = pair("at", {0, 0});
      if (isFeature) this->lies = {at.x, kFeatureRound};
      auto depths = numbers(element, "depth", {0});
      // A single depth holds for crown and nape alike.
      crown = depths.front(), nape = depths.back();
      onHead = std::string_view(element.attribute("on").value()) == "head";
      round = element.attribute("round").as_float(onHead ? kFaceDeep : 0);
      rim = element.attribute("rim").as_float();
      // Without "ball" the share is far below 0 anywhere on a figure. Without "follows" both ends
      // are equal, which `addPoint` takes as not given.
      Vec2 up = pair("ball", {-999, -998}), down = pair("follows", {0, 0}), held = pair("hangs", {0, 1});
      // "ball" is written from top to bottom but turned round here: the share is 1 at its first
      // height and 0 at its second.
      ball = {up.y, up.x}, follows = {down.x, down.y}, hangs = {held.x, held.y};
    }

    Figure::Bend bend;
    int side;
    bool isFeature, onHead;
    Vec2 at, lies;  // as in Piece
    float crown, nape, round, rim;
    Span ball, follows, hangs;
  };

  // The grid of a layer. Mirrored layers keep their points as drawn, and change sides when they move.
  void add(const pugi::xml_node& element, const std::string& name, int side,
           Figure::Bend bend = Figure::Bend::None) {
    // A name without a piece gets an empty one, which leads to a layer without points.
    const Piece& piece = pieces_[name];
    const Sheet sheet(element, bend == Figure::Bend::None ? bendOf(name) : bend, side, piece.lies);
    Figure::Layer layer;
    layer.bend = sheet.bend, layer.side = side, layer.at = sheet.at;
    layer.opacity = element.attribute("opacity").as_float(1);
    layer.first = static_cast<int>(figure_.points.size());
    layer.swing = Springs::kindOf(element.attribute("swing").value());
    auto grid = numbers(element, "grid", {1, 1});
    grid.resize(2, 1);
    int columns = static_cast<int>(grid[0]), rows = static_cast<int>(grid[1]);
    // Also keeps the loops below from dividing by 0 columns or rows. The layer itself is still
    // added.
    if (piece.place.z <= 1) columns = rows = 0;  // nothing was drawn
    for (int row = 0; row <= rows && rows; ++row)
      for (int column = 0; column <= columns; ++column)
        addPoint(sheet, piece, name, static_cast<float>(column) / columns, static_cast<float>(row) / rows);
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column) {
        // Corners count through the whole figure in 16 bits, so all its layers together may have
        // at most 65536 points.
        auto corner = static_cast<std::uint16_t>(layer.first + row * (columns + 1) + column);
        auto below = static_cast<std::uint16_t>(corner + columns + 1);
        // Two triangles for each cell. In a grid of 2 by 1 that begins at point 0, the first cell
        // gives 0 1 3 and 1 4 3.
        for (int each : {int(corner), corner + 1, int(below), corner + 1, below + 1, int(below)})
          figure_.corners.push_back(static_cast<std::uint16_t>(each));
      }
    layer.count = static_cast<int>(figure_.points.size()) - layer.first;
    figure_.layers.push_back(layer);
  }

  // `u` and `v` are its place on the piece, from 0 to 1.
  void addPoint(const Sheet& sheet, const Piece& piece, const std::string& name, float u, float v) {
    // The point keeps its drawn place, while depth and shares are taken at x and y, its place on
    // the whole figure, mirrored where the layer is.
    Figure::Point point{};
    point.x = piece.box.x + u * (piece.box.z - piece.box.x);
    point.y = piece.box.y + v * (piece.box.w - piece.box.y);
    // On the whole figure.
    float x = sheet.bend == Figure::Bend::Iris ? point.x + sheet.side * sheet.at.x  // isn't mirrored
              : sheet.isFeature                ? sheet.side * (point.x + sheet.at.x)
                                               : sheet.side * point.x,
          y = sheet.isFeature ? point.y + sheet.at.y : point.y;
    point.headDepth = headDepth(sheet, x, y);
    // With a roundness of 100 the middle comes forward by 40, and the edge at 170 goes back by
    // about 28.
    point.bodyDepth =
        sheet.crown +
        sheet.round * (std::sqrt(1 - kEdge * square(std::clamp(x / kBodyHalf, -1.f, 1.f))) - 0.6f);
    // Three conditions multiplied: high enough, far enough to the side to be beside the face, and
    // not so far out that it hangs free.
    point.ball = ease(sheet.ball.share(y)) * ease(kHairBegins.share(std::abs(x))) *
                 (1 - ease(kHairEnds.share(std::abs(x))));
    // Without a usable span the head's layers don't follow the body at all, and the others do
    // entirely. The comparison also avoids a division by 0.
    point.body = sheet.follows.to > sheet.follows.from ? ease(sheet.follows.share(y)) : sheet.onHead ? 0 : 1;
    point.chest = ease(kBreath.share(y));
    point.shoulders = ease(kShoulders.share(y));
    point.weight = ease(kWeight.share(y));
    // May go a little past the end, up to about 1.31. Below 0 the power would be no number.
    point.hang = std::pow(std::clamp(sheet.hangs.share(y), 0.f, 1.2f), 1.5f);  // bends towards its end
    point.spring = springAt(x, name == "hair_front");
    // Before the rim light, which asks for the wrist's share. Other layers keep 0 for both joints.
    if (sheet.bend == Figure::Bend::Fore) turnAround(point);
    figure_.points.push_back(point);

    float shine = sheet.rim;
    if (name == "chest")
      shine *= ease(kCollar.share(y));
    else if (sheet.bend == Figure::Bend::Fore && point.wrist <= 0)  // none around the elbow
      shine *= ease(glm::distance(Vec2(point.x, point.y), joints_[1]) / 50 - 0.6f);
    // At the face's edge, 92 units out, this is 0.28 rather than 0.38.
    float across = x / (sheet.onHead && sheet.round > 80 ? 330 : 240);  // faces keep their colour
    // Places count from the upper left, but the lowest row of the texture comes first, hence 1
    // minus the height. The order of these four floats is what `shape` declares as two columns of
    // two.
    float fixed[] = {(piece.place.x + u * piece.place.z) / size_.x,
                     1 - (piece.place.y + v * piece.place.w) / size_.y, shine, across};
    auto* bytes = reinterpret_cast<const std::uint8_t*>(fixed);
    figure_.fixed.insert(figure_.fixed.end(), bytes, bytes + sizeof fixed);
  }

  // A face is round from side to side, and goes back at forehead and jaw.
  static float headDepth(const Sheet& sheet, float x, float y) {
    if (!sheet.onHead) return kNeckDeep;
    // A feature touches the head at its own middle and curves less around it. One at 30 with
    // roundness 0.45 has, at x 50, 900 + 0.45 * 1600 = 1620 instead of 2500.
    float aside = square(sheet.lies.x) + sheet.lies.y * (square(x) - square(sheet.lies.x));
    float high = std::clamp(kForehead.share(y), 0.f, 1.f), low = std::clamp(kJaw.share(y), 0.f, 1.f);
    // At the edge of a face a tenth of the roundness is left; further out the limit stops it just
    // below 0. The last factor takes all of it away at the top of the forehead and 0.3 at the end
    // of the jaw.
    return sheet.crown + (sheet.nape - sheet.crown) * ease(kNape.share(y)) +
           sheet.round * (1 - kEdge * std::min(aside / square(kFaceHalf), kBeyond)) *
               (1 - square(high) - kJawBack * square(low));
  }

  static float square(float x) { return x * x; }

  // Strands of a fringe swing by themselves; other hair and cloth in one soft wave.
  float springAt(float x, bool fringe) const {
    // Just short of the last spring, so that there is still a next one to blend with after
    // rounding down.
    constexpr float kLast = Springs::kCount - 1.001f;
    if (!fringe || strands_.empty()) return std::clamp(kSprings.share(x), 0.f, 1.f) * kLast;
    float strand = 0;
    // Each edge that x has passed adds a step, spread over 10 units around it. Past one of three
    // edges, the strand is a third of the way along the springs.
    for (float edge : strands_) strand += ease((x - edge) / 10 + 0.5f);
    return strand / static_cast<float>(strands_.size()) * kLast;
  }

  void turnAround(Figure::Point& point) const {
    // Elbow and wrist must lie apart, or there is no direction.
    Vec2 way = glm::normalize(joints_[2] - joints_[1]);
    // Measured along the forearm: the bend begins about 15 units before the elbow and ends about
    // 29 behind it. The wrist's goes from about 15 before to 19 behind.
    point.elbow = ease(glm::dot(Vec2(point.x, point.y) - joints_[1], way) / kElbowLength + 0.35f);
    point.wrist = ease(glm::dot(Vec2(point.x, point.y) - joints_[2], way) / kWristLength + 0.45f);
  }

  Figure figure_;
  pugi::xml_node drawn_, clothes_;
  int pose_;
  bool leftMoves_ = false;
  std::map<std::string, Piece> pieces_;
  Vec2 size_{1};
  std::vector<float> strands_;
  // Of the arm being added: set by `addArm`, read by `addPoint` and `turnAround`.
  std::array<Vec2, 3> joints_{};
};

// Takes the packed file beside the picture if there is one, and otherwise the picture itself.
std::optional<TexturePixels> unpack(const std::filesystem::path& file) {
  auto packed = std::filesystem::path(file).replace_extension(TexturePixels::kExtension);
  auto bytes = platform::Files::read(platform::Files::exists(packed) ? packed : file);
  return bytes ? TexturePixels::read(*bytes, file.native()) : std::nullopt;
}

// At each of its sizes. A piece that would reach beyond a picture is left out.
void copy(const Figure::Borrowed& piece, const TexturePixels& from, TexturePixels& to) {
  if (std::max(piece.x, piece.toX) + piece.width > std::min(from.width, to.width) ||
      piece.y + piece.height > from.height || piece.toY + piece.height > to.height)
    return;
  for (int level = 0, part = 1; level < TexturePixels::kLevels; ++level, part *= 2) {
    auto at = [part](auto& picture, auto& pixels, int x, int y) {  // the lowest row comes first
      // For a picture 1024 high, y 0 is row 1023, and row 511 at half the size.
      std::size_t row = picture.height / part - 1 - y / part;
      return pixels.data() + 4 * (row * (picture.width / part) + x / part);
    };
    // One step for each row of this size, so smaller ones take fewer rows, and `part` also
    // shortens the bytes of a row.
    for (int y = 0; y < piece.height; y += part)
      std::memcpy(at(to, to.levels[level], piece.toX, piece.toY + y),
                  at(from, from.levels[level], piece.x, piece.y + y), 4 * piece.width / part);
  }
}

}  // namespace

// `costume` has to be the one this figure was read with, as the borrowed pieces belong to its
// picture. If either picture is missing there is none at all, rather than one with holes.
std::optional<TexturePixels> Figure::pixels(const std::string& idol, int costume) const {
  auto own = unpack(picture(idol, costume));
  if (!own || borrowed.empty()) return own;
  auto everyday = unpack(picture(idol));
  if (!everyday) return {};
  for (auto& piece : borrowed) copy(piece, *everyday, *own);
  return own;
}

std::filesystem::path Figure::picture(const std::string& idol, int costume) {
  auto name = costume > 1 ? idol + "_c" + std::to_string(costume) : idol;
  return platform::Folders::content() / "art/living" / (name + ".png");
}

std::shared_ptr<const Figure> Figure::read(const std::string& idol, int pose, int costume) {
  auto model = load(platform::Folders::content() / "living/model.xml");
  auto drawn = load(picture(idol).replace_extension(".xml"));
  // Everyday clothes get an empty document: its first child is a null node, which makes the
  // builder use the everyday description, while a failed load still counts as an error.
  auto worn = costume > 1 ? load(picture(idol, costume).replace_extension(".xml")) : pugi::xml_document();
  if (!model || !drawn || !worn) return nullptr;
  // The limits keep the pose within the four names the builder knows.
  return std::make_shared<Figure>(
      Builder(drawn->first_child(), worn->first_child(), std::clamp(pose, 1, 4)).build(model->first_child()));
}

std::unique_ptr<platform::Shape> Figure::shape() const {
  using Kind = platform::Shape::Kind;
  // Has to match what `addPoint` writes for a point: the place in the picture, then rim light and
  // the way across.
  return std::make_unique<platform::Shape>(
      std::vector<platform::Shape::Column>{{2, Kind::Floats}, {2, Kind::Floats}}, fixed, corners);
}

}  // namespace QRVFW::Living
