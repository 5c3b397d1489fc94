# Sourced by ./play: offers `launch FOLDER [ARGUMENT...]`, which runs the game from the programs in that folder. The local
# servers start with the first window, unless they run already, and end with the last.

start_servers() {
    : >"$log"  # or the "Ready" of earlier ones would count
    setsid bash -c 'exec 8<"$0"; "$0/devserver" "$@" & flock -x 8 & wait -n; kill $(jobs -p)' "$bin" "$@" &>"$log" 7<&- 8<&- &
    until grep -q '^Ready$' "$log"; do
        kill -0 $! 2>/dev/null || return 1
        sleep 0.05
    done
}

# The servers of an open window let in only its own release, and that is what was built last.
refuse_other_releases() {
    local file=Core/Config/WebConfigSetting.json
    [[ -d $1/bin && $(grep -s Version "content/$file") != $(grep -s Version "$1/content/$file") ]] || return 0
    flock -w 3 "$1/bin" true || { echo "A window of another release is open. Please close it, and start again." >&2; exit 1; }
}

launch() {
    local bin=$1 log=$1/../devserver.log
    shift
    exec 8<"$bin"
    flock -s 8  # every window holds this lock, and the servers wait for all of it

    exec 7<"$bin/.."  # a folder, as a network drive refuses this lock of a file that isn't open for writing
    flock 7  # or two windows at once would both find no servers, and start them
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
