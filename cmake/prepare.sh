# Sourced by the commands at the root: installs the missing packages and offers `build PRESET [TARGET...]`.
set -euo pipefail

missing=()
while read -r package; do
    [[ -z $package || $package == \#* ]] && continue
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
done < cmake/packages.txt

if ((${#missing[@]})); then
    echo "Installing: ${missing[*]}"
    as_root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null || { echo "Please install them, or sudo, as root first." >&2; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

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
    local preset=$1 log
    shift
    log=build/$preset.log
    mkdir -p build
    echo "Building ($preset) ..."
    if ! { cmake --preset "$preset" && cmake --build --preset "$preset" ${@:+--target "$@"}; } 2>&1 |
        tee "$log" | show_progress; then
        grep -E -A6 'error|FAILED' "$log" | head -60 >&2
        echo "The build failed; all of its output is in $log" >&2
        exit 1
    fi
}
