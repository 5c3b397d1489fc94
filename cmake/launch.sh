# Sourced by ./play: offers `launch FOLDER [ARGUMENT...]`, which runs the game from the programs in that folder. The local
# servers start with the first window, unless they run already, and end with the last.

# A player's windows share the servers, whatever folder each was started from. All hold this lock, and in it stands the
# release that they play.
windows=${XDG_DATA_HOME:-${HOME:-.}/.local/share}/tavro/LocalServers.lock
release() { grep -s Version content/Core/Config/WebConfigSetting.json || true; }

start_servers() {
    : >"$log"  # or the "Ready" of earlier ones would count
    setsid bash -c 'exec 8<>"$0"; "$1/devserver" "${@:2}" & flock -x 8 & wait -n; kill $(jobs -p)' \
        "$windows" "$bin" "$@" &>"$log" 7<&- 8<&- &
    until grep -q '^Ready$' "$log"; do
        kill -0 $! 2>/dev/null || return 1
        sleep 0.05
    done
}

# The servers of an open window let in only its own release.
refuse_other_releases() {
    [[ -s $windows && $(<"$windows") != $(release) ]] || return 0
    flock -w 3 "$windows" true || { echo "A window of another release is open. Please close it, and start again." >&2; exit 1; }
}

launch() {
    local bin=$1 log=$1/../devserver.log
    shift
    mkdir -p "${windows%/*}"
    exec 7<>"$windows.start" 8<>"$windows"  # for writing, too, or a network drive would refuse the servers' lock
    flock 7  # or two windows at once would both find no servers, and start them
    refuse_other_releases  # one may have come during the build
    release >"$windows"
    flock -s 8
    if ! "$bin/devserver" reports &>/dev/null; then  # somebody else's would not let this player in
        # The game learns the ports from the servers, so any will do when another user's have the usual ones.
        start_servers || start_servers --http 0 --udp 0 --tcp 0 --ws 0 --wss 0 ||
            { echo "The local servers don't start: $(tail -1 "$log")" >&2; exit 1; }
    fi
    exec 7<&-

    "$bin/tavro" "$@" 8<&- &
    trap 'kill $! 2>/dev/null || true; wait $! || true' EXIT
    wait $!
}
