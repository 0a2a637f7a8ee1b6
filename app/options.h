#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct Options {
  bool headless = false;
  bool developer = false;  // with the developers' tools and scenes
  bool firstRun = false;   // new players have it before them even where developers don't want it
  std::string scene;       // starts at this one
  std::string until;       // ends once this scene has settled
  int frames = 3000;       // gives up after that many
  std::filesystem::path shot, sound;
  std::vector<std::string> taps;
  std::optional<int> monkey;  // taps at random, by this seed
  std::filesystem::path data;
  std::string server;
  std::string newTemplate;
};

// None when something isn't understood; that has been said on standard error.
std::optional<Options> readOptions(int count, char** words);
