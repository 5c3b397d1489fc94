# Sourced by ./play: offers `launch FOLDER [ARGUMENT...]`, which runs the game from the programs in that folder. It starts
# the local servers unless they run already, and ends what it started.

servers_listen() { (exec 3<>/dev/tcp/127.0.0.1/15080) 2>/dev/null; }

launch() {
    local bin=$1 log=$1/../devserver.log
    shift
    started=()
    trap 'kill "${started[@]}" 2>/dev/null || true; wait' EXIT

    if ! servers_listen; then
        : >"$log"
        "$bin/devserver" >>"$log" 2>&1 &
        started+=($!)
        until grep -q '^Ready$' "$log"; do
            kill -0 $! 2>/dev/null || { echo "The local servers don't start: $(tail -1 "$log")" >&2; exit 1; }
            sleep 0.05
        done
    fi

    "$bin/tavro" "$@" &
    started+=($!)
    wait $!
}
