/*
 * Looks up the names that story scripts use, so that a wrong one shows up before the game is
 * played. faultsOf gathers the tags of a script, then walks its lines and holds the names in them
 * against files, the prop sheet, the cues from soundsOf and the people seen so far. It gives back
 * the faulty lines with their numbers. The test tries it on a small script with known faults
 * first, then on the stories below content/scripts. Paths are relative, so it has to run from the
 * folder that holds content.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <map>
#include <set>
#include <sstream>

#include "platform/files/files.h"
#include "platform/values/strings.h"

namespace {

namespace fs = std::filesystem;

std::string text(const fs::path& file) { return platform::Files::read(file).value_or(""); }

// The cues of a score, by their own names and by those of their sounds.
const std::set<std::string>& soundsOf(std::string_view sheet) {
  // Each score is read once. One that can't be read leaves an empty set here, so its cues count as
  // faults.
  static std::map<std::string, std::set<std::string>, std::less<>> known;
  auto found = known.find(sheet);
  if (found != known.end()) return found->second;
  auto& names = known[std::string(sheet)];
  std::istringstream score(text("content/sound/" + std::string(sheet) + ".score"));
  for (std::string line, word, id, cue, sound; std::getline(score, line);)
    if (std::istringstream words(line); words >> word >> id >> cue >> sound && word == "cue")
      names.insert({cue, sound});
  return names;
}

// What is wrong in a story, by line. In the game a wrong name costs its line, and only the log tells.
std::vector<std::string> faultsOf(const std::string& script) {
  static const std::string things = text("content/art/prop.xml");
  auto isFile = [](const char* folder, std::string_view name) {
    return fs::exists(fs::path("content/bundles") / folder / (std::string(name) + ".xml"));
  };
  // A name without the prefix passes unchecked. For img_prop_door the sheet must have a sprite
  // named door; the closing quote in the search keeps a longer name from matching.
  auto isThing = [](std::string_view name) {
    constexpr std::string_view kThing = "img_prop_";
    return !name.starts_with(kThing) ||
           things.find("<sprite name=\"" + std::string(name.substr(kThing.size())) + "\"") != things.npos;
  };
  std::vector<std::string> faults;
  // The views point into the script, which outlives them.
  std::set<std::string_view> tags, people;  // whoever has been on stage, by pose and clothes
  auto lines = platform::split(script, '\n');
  // Tags are gathered ahead of the checks because a jump may lead to one further down.
  for (auto line : lines)
    if (line.starts_with("tag\t")) tags.insert(line.substr(4));
  for (std::size_t number = 1; auto line : lines) {
    auto cells = platform::split(line, '\t');
    // Short lines are filled up with empty cells, so the fixed places below can be read without
    // asking for the length.
    cells.resize(std::max<std::size_t>(cells.size(), 5));
    std::string_view word = cells[0], what = cells[1];
    bool isRight = true;
    // Only names such as A1_p1_c1, with an underscore in third place, need an earlier chara line
    // in that same pose and clothes.
    auto isPerson = [&](std::string_view name) {
      return name.size() < 3 || name[2] != '_' || people.contains(name);
    };
    if (word == "chara") people.insert(what);
    if (word == "bg") isRight = isFile("place", what);
    if (word == "effect") isRight = isFile("drawn", cells[2]);
    if (word == "emotion") isRight = isFile("drawn", cells[3]) && isPerson(cells[2]);
    if (word == "face" || word == "move") isRight = isPerson(what);
    if (word == "image") isRight = isThing(cells[2]);
    if (word == "still") isRight = isThing(what);
    if (word == "se") isRight = soundsOf(cells[2]).contains(std::string(cells[3]));
    if (word == "jump") isRight = tags.contains(what);
    for (std::size_t i = 2; word == "choicetext" && i + 2 < cells.size(); i += 3)
      isRight &= tags.contains(cells[i]);
    // The ways come in fours from cell 1, with the tag second; the choices above come in threes
    // from cell 2, with the tag first.
    for (std::size_t i = 1; word == "switch" && i + 3 < cells.size(); i += 4)
      isRight &= tags.contains(cells[i + 1]);
    if (!isRight) faults.push_back(std::to_string(number) + ": " + std::string(line));
    ++number;
  }
  return faults;
}

TEST(Scripts, NameWhatExists) {
  // The five are the bg, the second face, whose pose p4 never came on stage, the jump, the image
  // and the first se. The other three lines have to pass.
  EXPECT_EQ(
      faultsOf("bg\tnowhere\nchara\tA1_p1_c1\tL\nface\tA1_p1_c1\t1\nface\tA1_p4_c1\t1\njump\tnowhere\n"
               "image\ton\timg_prop_nothing\tC\nse\tplay\tse_story\tnothing\nse\tplay\tse_story\tdoor\n")
          .size(),
      5u);
  int stories = 0;
  for (auto& entry : fs::recursive_directory_iterator("content/scripts")) {
    // On top lie pages about them, and what tries out the commands.
    if (entry.path().parent_path() == "content/scripts" || entry.path().extension() != ".txt") continue;
    ++stories;
    EXPECT_THAT(faultsOf(text(entry.path())), testing::IsEmpty()) << entry.path();
  }
  // Without this, a folder with hardly a story in it would pass as well.
  EXPECT_GT(stories, 100);
}

}  // namespace
