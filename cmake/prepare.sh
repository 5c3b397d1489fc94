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
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

build() {
    local preset=$1 log
    shift
    log=build/$preset.log
    mkdir -p build
    echo "Building ($preset) ..."
    if ! { cmake --preset "$preset" && cmake --build --preset "$preset" ${@:+--target "$@"}; } >"$log" 2>&1; then
        grep -E -A6 'error|FAILED' "$log" | head -60 >&2
        echo "The build failed; all of its output is in $log" >&2
        exit 1
    fi
}
