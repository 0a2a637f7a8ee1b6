#!/usr/bin/env bash
# Installs the Debian packages that are missing. Quiet when all are there.
set -euo pipefail

packages=(
  cmake ninja-build g++ mold ccache pkg-config python3
  libsdl2-dev libepoxy-dev libglm-dev libpng-dev librsvg2-2
  libfreetype-dev libharfbuzz-dev fonts-noto-cjk
  libopenal-dev libsndfile1-dev
  libcurl4-openssl-dev libssl-dev zlib1g-dev libcpp-httplib-dev libsqlite3-dev libpugixml-dev
  libegl-mesa0 libegl1 libgles2 libgl1-mesa-dri libgbm1
  libgtest-dev libgmock-dev libbenchmark-dev rapidjson-dev
)

missing=()
for package in "${packages[@]}"; do
  dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]}"
as_root=()
[ "$(id -u)" -eq 0 ] || as_root=(sudo)
"${as_root[@]}" apt-get update -qq
DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
