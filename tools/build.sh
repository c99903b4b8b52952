#!/usr/bin/env bash
# Builds the package into the given folder; further arguments go to cmake. Prints only what fails.
set -eu
cd "$(dirname "$0")/.."
folder=$1
shift
log="$folder/build.log"
mkdir -p "$folder"
echo "Building $folder ..."
if ! { cmake -S . -B "$folder" -G Ninja "$@" && cmake --build "$folder" ${TARGETS:+--target $TARGETS}; } >"$log" 2>&1; then
    grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking)' "$log" | tail -n 60 >&2
    exit 1
fi
