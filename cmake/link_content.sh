#!/usr/bin/env bash
# link_content.sh TARGET FOLDER: brings that part of the release build's content up to date, and makes FOLDER a link to it.
set -euo pipefail
cd "$(dirname "$0")/.."
mkdir -p build

(
    flock 9  # two builds may ask at once
    [[ -f build/release/build.ninja ]] || cmake --preset release
    cmake --build --preset release --target "$1"
) 9>build/content.lock
[[ -L $2 ]] || rm -rf "$2"
ln -sfn "$PWD/build/release/content" "$2"
