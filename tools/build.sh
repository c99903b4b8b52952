#!/usr/bin/env bash
# Builds the package into the given folder; further arguments go to cmake. Prints only what fails.
set -eu
cd "$(dirname "$0")/.."
folder=$1
shift
log="$folder/build.log"

# Whether the last build came to its end, and nothing has been changed since.
is_finished() {
    [ "$(tail -n 1 "$log" 2>/dev/null)" = "Finished." ] &&
        [ -z "$(find . \( -name '.?*' -o -path './build*' -o -name __pycache__ \) -prune -o -type f -newer "$log" -print -quit)" ]
}
if ! { mkdir -p "$folder" && : >>"$log"; } 2>/dev/null; then
    is_finished && exit 0  # a read-only copy is there to be played
    echo "Can't build: nothing can be written to $PWD/$folder." >&2
    echo "If it was made as root, remove it as root and start again: sudo rm -r '$PWD/$folder'" >&2
    exit 1
fi
# The build holds paths to its sources. One that came with a copied or moved project is of no use, and may even
# lead to the sources of the original.
sources=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
if [ -n "$sources" ] && ! [ "$sources" -ef . ]; then
    rm -r "$folder"
    mkdir "$folder"
fi
echo "Building $folder ..."
if ! { cmake -S . -B "$folder" -G Ninja "$@" && cmake --build "$folder" ${TARGETS:+--target $TARGETS}; } >"$log" 2>&1; then
    grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking)' "$log" | tail -n 60 >&2
    exit 1
fi
echo "Finished." >>"$log"
