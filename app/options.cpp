/*
 * Turns the command line into Options with two tables: flags that stand alone, and entries that
 * take the next word. Both refer to the fields of the local result, so a match writes straight
 * into it. The first word that fits neither, lacks its value or has a bad one ends the reading
 * with the help text on standard error and no result.
 */
#include "app/options.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <string_view>

#include "platform/services/device.h"

namespace {

constexpr std::string_view kHelp = R"(Talvinn

  --headless           no window, no sound; the clock runs as fast as it can
  --developer          brings the developers' menu (middle mouse button), their scenes and every story
  --scene ID           goes to this scene; ID:1 gives it a number, ID:1,0 several, ID:main_1 a text
  --first-run          lets a new player begin with the first run also in such a run, where they begin behind it
  --until SCENE        ends once that scene has control and nothing is loading;
                       with 1 when it hasn't come after --frames N (3000)
  --shot FILE.png      a picture of the last frame
  --sound FILE.wav     with --headless: what would have been heard
  --tap WHAT           taps an object as soon as it can be tapped: its name, the end of its path
                       (row_2/left) or the text that it shows (text:OK); may be repeated
  --monkey SEED        taps at random, five times a second, for --frames N; the same seed makes the same taps
  --data DIR           where the device keeps its files
  --server URL         the game server to play on
  --link URL           as if the app was opened by this link; may be repeated
  --new-template CLASS writes a first template for a component
)";

}  // namespace

std::optional<Options> readOptions(int count, char** words) {
  Options options;
  struct Entry {
    std::string_view name;
    std::function<bool(const std::string& value)> take;
  };
  // Gives a setter bound to one field. It accepts an empty text too, and a repeated option
  // overwrites the earlier value.
  auto into = [](auto& field) { return [&field](const std::string& value) { return field = value, true; }; };
  auto readNumber = [](const std::string& value, int& number) {
    // The whole text has to be a number, and a string's data ends with a zero that may be read: 12
    // passes, while 12x, 0, -3 and what is too big for an int fail.
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    return error == std::errc() && *end == 0 && number > 0;
  };
  const Entry entries[] = {
      {"--scene", into(options.scene)},
      {"--until", into(options.until)},
      {"--frames", [&](const std::string& value) { return readNumber(value, options.frames); }},
      {"--monkey", [&](const std::string& value) { return readNumber(value, options.monkey.emplace()); }},
      {"--shot", into(options.shot)},
      {"--sound", into(options.sound)},
      {"--tap", [&](const std::string& value) { return options.taps.push_back(value), !value.empty(); }},
      {"--data", into(options.data)},
      {"--server", into(options.server)},
      {"--link", [](const std::string& value) { return platform::addLaunchLink(value), true; }},
      {"--new-template", into(options.newTemplate)},
  };
  struct Flag {
    std::string_view name;
    bool& value;
  };
  const Flag flags[] = {{"--headless", options.headless},
                        {"--developer", options.developer},
                        {"--first-run", options.firstRun}};
  for (int i = 1; i < count; ++i) {
    std::string_view word = words[i];
    if (auto flag = std::ranges::find(flags, word, &Flag::name); flag != std::end(flags)) {
      flag->value = true;
      continue;
    }
    if (word == "--help") {
      std::fputs(kHelp.data(), stdout);
      std::exit(0);
    }
    auto entry = std::ranges::find(entries, word, &Entry::name);
    // The order counts: an unknown word and a missing value are ruled out before ++i takes the
    // next word, whatever it is. So --scene --headless sets the scene to "--headless". The message
    // still names the option, since word was set before.
    if (entry == std::end(entries) || i + 1 == count || !entry->take(words[++i])) {
      std::fprintf(stderr, "not understood: %s\n\n%s", word.data(), kHelp.data());
      // An empty optional, not Options with their defaults.
      return {};
    }
  }
  return options;
}
