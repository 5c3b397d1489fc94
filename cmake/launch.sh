# Sourced by ./play: offers `launch FOLDER [ARGUMENT...]`, which runs the game from the programs in that folder. The local
# servers start with the first window, unless they run already, and end with the last.

launch() {
    local bin=$1 log=$1/../devserver.log
    shift
    exec 8<"$bin"
    flock -s 8  # every window holds this lock, and the servers wait for all of it

    if ! "$bin/devserver" reports &>/dev/null; then  # somebody else's would not let this player in
        setsid bash -c 'exec 8<"$0"; "$0/devserver" & flock -x 8 & wait -n; kill $(jobs -p)' "$bin" &>"$log" 8<&- &
        until grep -q '^Ready$' "$log"; do
            kill -0 $! 2>/dev/null || { echo "The local servers don't start: $(tail -1 "$log")" >&2; exit 1; }
            sleep 0.05
        done
    fi

    "$bin/tavro" "$@" 8<&- &
    trap 'kill $! 2>/dev/null || true; wait $! || true' EXIT
    wait $!
}
