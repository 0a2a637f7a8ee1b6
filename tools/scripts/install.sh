#!/usr/bin/env bash
# Installs the Debian packages that are missing. Quiet when all are there.
set -euo pipefail
command -v dpkg-query >/dev/null || exit 0  # another system: cmake says what it misses

packages=(
  cmake ninja-build g++ mold ccache pkg-config python3 python3-numpy
  libsdl2-dev libepoxy-dev libglm-dev libpng-dev libwebp-dev librsvg2-2
  libfreetype-dev libharfbuzz-dev fonts-noto-cjk libtinygltf-dev libimgui-dev
  libopenal-dev libsndfile1-dev libfluidsynth-dev musescore-general-soundfont-small
  libmecab-dev open-jtalk-mecab-naist-jdic
  libcurl4-openssl-dev libssl-dev zlib1g-dev liblz4-dev libzstd-dev libcpp-httplib-dev libsqlite3-dev libpugixml-dev
  libegl-mesa0 libegl1 libgles2 libgl1-mesa-dri libgbm1
  libgtest-dev libgmock-dev libbenchmark-dev rapidjson-dev clang-format-19
)

installed=$(dpkg-query -W -f='${Package}:${db:Status-Status}\n' "${packages[@]}" 2>/dev/null || true)
missing=()
for package in "${packages[@]}"; do
  [[ $'\n'$installed$'\n' == *$'\n'$package:installed$'\n'* ]] || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]}"
as_root=()
[ "$(id -u)" -eq 0 ] || as_root=(sudo)
apt() { "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" >/dev/null; }
install() { apt install -y --no-install-recommends "${missing[@]}"; }
# The lists of packages may be missing or out of date.
install 2>/dev/null || { apt update && install; }
