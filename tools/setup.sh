#!/usr/bin/env bash
# Installs what the build, the game and its tests need from Debian's or Ubuntu's packages.
# Asks for rights only when something is missing.
set -eu

packages=(
    # build
    g++ cmake ninja-build pybind11-dev python3-dev libssl-dev
    python3-fonttools fonts-noto-cjk
    # run
    python3-kivy python3-pil python3-requests python3-jwt python3-cryptography python3-certifi python3-websocket
    libmtdev-dev  # for its library, whose own package has another name in each release
    # test
    libgtest-dev libbenchmark-dev python3-pytest python3-aiohttp xvfb xauth libgl1-mesa-dri
)

missing=()
for package in "${packages[@]}"; do
    [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

as_root=()
if [ "$(id -u)" != 0 ]; then
    as_root=(sudo)
    if ! sudo true 2>/dev/null; then
        echo "Packages are missing, and only root can install them. Have root run this, then start again:" >&2
        echo "    apt-get update && apt-get install --no-install-recommends ${missing[*]}" >&2
        exit 1
    fi
fi
echo "Installing: ${missing[*]}"
log=$(mktemp)
if ! { "${as_root[@]}" apt-get update -qq &&
       "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
           apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >"$log" 2>&1; then
    cat "$log" >&2
    echo "Not installed: ${missing[*]}" >&2
    echo "Tessaly needs Debian 12 or Ubuntu 24.04 (with its component \"universe\"), or a later release." >&2
    exit 1
fi
rm -f "$log"
