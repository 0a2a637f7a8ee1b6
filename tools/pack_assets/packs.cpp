/*
 * Gathers the offers tagged "first_load" into squeezed packs and notes in their tags which pack
 * brings them. The Packer keeps pointers to the offers that still wait; each described pack takes
 * those that its elements name, and `packRest` splits what remains by size. New packs are held
 * back until `finish`, because adding them to the offers earlier could move these and leave the
 * pointers dangling.
 */
#include "tools/pack_assets/packs.h"

#include <pugixml.hpp>
#include <set>

#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/values/squeeze.h"
#include "platform/values/strings.h"
#include "tools/pack_assets/pattern.h"

namespace {

namespace fs = std::filesystem;
using pugi::xml_node;

constexpr std::string_view kStart = "first_load", kLater = "init_load";
constexpr std::size_t kLargest = 5'000'000;  // of what comes last, before it is squeezed

// All words of some stories, as the names of offers would have them.
std::set<std::string> wordsOf(const fs::path& content, const std::string& files) {
  std::set<std::string> words;
  Pattern pattern(files);
  std::string filled;
  for (auto& entry : fs::directory_iterator((content / pattern.before).parent_path())) {
    if (!pattern.fits(entry.path().lexically_relative(content), filled)) continue;
    // An unreadable file counts as empty. Lower case lets the words match the names of offers,
    // which are compared as they are.
    std::string text = platform::lowerCase(platform::Files::read(entry.path()).value_or(""));
    for (std::size_t at = 0; at < text.size();) {
      // Only tabs and line ends separate words, so spaces stay within them. Two tabs in a row give
      // an empty word, and without a further separator the word reaches to the end of the text.
      std::size_t end = std::min(text.find_first_of("\t\r\n", at), text.size());
      words.insert(text.substr(at, end - at));
      at = end + 1;
    }
  }
  // An empty set must not get out: `takes` would read it as a sign to go by the name pattern
  // instead.
  if (words.empty()) throw std::runtime_error("no story fits " + files);
  return words;
}

// Words, if there are some, decide alone and the element's "name" is ignored.
bool takes(xml_node element, const std::set<std::string>& words, const std::string& name) {
  // Compares without the last extension: "a.b.ogg" is looked up as "a.b", and a name without a dot
  // as a whole.
  if (!words.empty()) return words.contains(name.substr(0, name.rfind('.')));
  std::string filled;
  return Pattern(element.attribute("name").value()).fits(name, filled);
}

class Packer {
 public:
  explicit Packer(std::vector<Offer>& offers) : offers_(offers) {
    // The whole text of the tags must be equal: an offer tagged "first_load,x" doesn't wait and
    // keeps its tags.
    for (Offer& offer : offers)
      if (offer.tags == kStart) waiting_.push_back(&offer);
  }

  // `taken` must be a list of its own, not `waiting_`, from which its offers are erased on the
  // way. In a first pack named "start" they get the tags "first_load,start.pack", in a later one
  // "init_load,start.pack".
  void pack(const std::string& name, bool isFirst, const std::vector<Offer*>& taken) {
    std::vector<std::pair<std::string, std::string>> files;
    std::string file = name + ".pack";
    for (Offer* offer : taken) {
      files.emplace_back(offer->name, offer->bytes);
      offer->tags = std::string(isFirst ? kStart : kLater) + "," + file;
      std::erase(waiting_, offer);
    }
    packs_.push_back({.name = file,
                      .category = "pack",
                      .raw = true,
                      .save = false,
                      .bytes = platform::squeeze(platform::BundleFile::pack(files))});
  }
  // Each round goes through all that wait, in order, and takes what still fits. Sizes of 3, 4 and
  // 2 million give rest_1 with 3 and 2, then rest_2 with 4. The first offer is taken whatever its
  // size, so a larger one gets a pack to itself and every round shortens the list.
  void packRest() {
    for (int number = 1; !waiting_.empty(); ++number) {
      std::vector<Offer*> taken;
      std::size_t size = 0;
      for (Offer* offer : waiting_)
        if (taken.empty() || size + offer->bytes.size() <= kLargest)
          taken.push_back(offer), size += offer->bytes.size();
      // Only after the loop above, since this erases from the list that it walks.
      pack("rest_" + std::to_string(number), false, taken);
    }
  }
  // Has to be the last step: `offers_` may move its elements as it grows, and pointers to them
  // would no longer hold.
  void finish() { std::ranges::move(packs_, std::back_inserter(offers_)); }
  const std::vector<Offer*>& waiting() const { return waiting_; }

 private:
  std::vector<Offer>& offers_;
  std::vector<Offer*> waiting_;
  std::vector<Offer> packs_;
};

}  // namespace

void addPacks(const fs::path& description, const fs::path& content, std::vector<Offer>& offers) {
  pugi::xml_document document;
  if (auto result = document.load_file(description.c_str()); !result)
    throw std::runtime_error(description.string() + ": " + result.description());
  Packer packer(offers);
  for (xml_node pack : document.child("packs").children("pack")) {
    std::vector<Offer*> taken;
    for (xml_node element : pack.children()) {
      if (element.type() != pugi::node_element) continue;
      bool isStories = element.name() == std::string_view("scripts");
      auto words = isStories ? wordsOf(content, element.attribute("file").value()) : std::set<std::string>();
      // Earlier packs have the first claim, since what they took no longer waits. An offer that
      // two elements of one pack name is taken once.
      for (Offer* offer : packer.waiting())
        if (takes(element, words, offer->name) && std::ranges::find(taken, offer) == taken.end())
          taken.push_back(offer);
    }
    std::string name = pack.attribute("name").value();
    if (taken.empty()) throw std::runtime_error("the pack " + name + " is empty");
    packer.pack(name, pack.attribute("first").as_bool(), taken);
  }
  packer.packRest();
  packer.finish();
}
