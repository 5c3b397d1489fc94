# Sourced by the commands at the root: offers `build PRESET [TARGET...]`, which installs the missing packages first.
set -euo pipefail

# One at a time works in a build folder: two first starts would write the same files. The lock ends with the shell, or
# with `unlock`, so that what is started from there doesn't hold it.
lock() {
    # In a copied folder, a link of that name leads to the original's files.
    if [[ -L build ]] && grep -qsP "^CMAKE_HOME_DIRECTORY:INTERNAL=(?!\Q$PWD\E$)" build/*/CMakeCache.txt; then rm build; fi
    { mkdir -p build && : >>"build/$1.lock"; } 2>/dev/null ||
        { echo "Nothing can be written to $PWD/build. Is the folder yours, and the disk not full?" >&2; exit 1; }
    exec 9>"build/$1.lock"
    flock -n 9 || { echo "Waiting for another build ($1) to end ..."; flock 9; }
}
unlock() { exec 9>&-; }

install_packages() {
    local wanted missing as_root=()
    wanted=$(grep '^[a-z]' cmake/packages.txt | sort)
    missing=$(comm -23 <(echo "$wanted") <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
        sed -n 's/^installed //p' | sort))
    [[ $missing ]] || return 0
    echo "Installing:" $missing
    if ((EUID != 0)); then
        command -v sudo >/dev/null || { echo "Please install them, or sudo, as root first." >&2; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y -qq --no-install-recommends $missing >/dev/null
}

# What was built elsewhere and then copied or moved is no use here, and its log names the files there: `cleandead` would
# delete them.
is_configured() {
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt" && [[ -f build/$1/build.ninja ]] &&
        ! grep -qsP "\t(?!\Q$PWD/\E)/" "build/$1/.ninja_log"
}
configure() {
    is_configured "$1" || rm -rf "build/$1"
    cmake --preset "$1" && ninja -C "build/$1" -t cleandead  # what nobody makes any more would still be found
}

# Of the build's "[done/all] ..." lines, shows one that is kept up to date in a terminal, and every tenth part elsewhere.
show_progress() {
    local line tenth shown=0
    while IFS= read -r line; do
        [[ $line =~ ^\[([0-9]+)/([0-9]+)\]\ (Building|Linking|Making) ]] || continue
        tenth=$((10 * BASH_REMATCH[1] / BASH_REMATCH[2]))
        if [[ -t 1 ]]; then
            printf '  %d of %d\r' "${BASH_REMATCH[1]}" "${BASH_REMATCH[2]}"
        elif ((tenth > shown)); then
            echo "  ${BASH_REMATCH[1]} of ${BASH_REMATCH[2]}"
            shown=$tenth
        fi
    done
}

build() {
    local preset=$1 log=build/$1.log refused='[]["#;\\]'
    shift
    [[ $PWD != *$refused* ]] ||
        { echo "CMake can't build where a folder's name has one of \" # ; [ ] \\ in it. Please rename it: $PWD" >&2; exit 1; }
    lock "$preset"
    install_packages 9>&-
    echo "Building ($preset) ..."
    if ! { configure "$preset" && cmake --build --preset "$preset" ${@:+--target "$@"}; } 2>&1 |
        tee "$log" | show_progress; then
        { grep -E -A6 '\berror\b|CMake Error|FAILED' "$log" || tail -20 "$log"; } | head -60 >&2 || true
        echo "The build ($preset) failed; all of its output is in $log" >&2
        exit 1
    fi
    unlock
}
