#!/usr/bin/env bash
# link_content.sh TARGET FOLDER: brings that part of the release build's content up to date, and makes FOLDER a link to it.
cd "$(dirname "$(readlink -f "$0")")/.."
source cmake/prepare.sh

lock release
is_configured release || configure release
cmake --build --preset release --target "$1"
unlock
[[ -L $2 ]] || rm -rf "$2"
ln -sfn "$PWD/build/release/content" "$2"
