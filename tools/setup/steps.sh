# Shared by play, check and measure: each step says what it does when it takes long, and is quick when done before.
set -euo pipefail +o posix  # in POSIX mode the first port without a server would end the shell
unset CDPATH  # `cd bench` would go elsewhere, or tell where it went
cd "$(dirname "${BASH_SOURCE[0]}")/../.."
# The compiler's cache and npm write there. In containers many users have no home.
[ -w "${HOME-}" ] || export HOME=$PWD/build/home

install_packages() { tools/setup/install-packages; }
install_townhall() { tools/setup/install-townhall; }

# build PRESET [TARGET...]: configures at the first time and when the presets have changed, then builds what changed.
build() {
    local preset=$1 log=build/$1-configure.log home
    shift
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
    if [ -n "$home" ] && [ ! "$home" -ef . ]; then
        echo "The $preset build came along from $home, and would go on building what lies there: it begins anew."
        rm -rf "build/$preset"
    fi
    if [ ! -f "build/$preset/build.ninja" ] || [ CMakePresets.json -nt "$log" ]; then
        echo "Configuring the $preset build."
        cmake --preset "$preset" >"$log" 2>&1 || { cat "$log"; rm "$log"; return 1; }
    fi
    echo "Building ($preset)."
    cmake --build --preset "$preset" ${1:+--target "$@"}
}

# Names each line that the formatter would write in another way; `clang-format-19 -i FILE` mends it. Other versions
# disagree about some lines, so only this one counts, and CI has it.
check_format() {
    command -v clang-format-19 >/dev/null || { echo "There is no clang-format-19: nobody looks at the format."; return; }
    echo "Looking at the format."
    find src tests bench tools -name node_modules -prune -o \( -name '*.cpp' -o -name '*.h' \) -print0 |
        xargs -0 -n 50 -P 4 clang-format-19 --dry-run --Werror
}

# Draws the pictures, skeletons, sounds and maps that changed into the run folder.
bake_bundle() {
    echo "Baking the bundle."
    build/release/tools/atelier/atelier bake --art art --data data --out build/run/resources/Bundle --classes large
    # A link, so that what the editors of the game save lands where it belongs. Another game may be reading there.
    local link=build/run/resources/Bundle/data
    [ $link -ef data ] || { rm -rf $link; ln -sr data $link; }
}

# Whether the program at the other end of file 3 is a game server: that one greets whoever comes. In a shell of its own,
# which ends when another program hangs up in the middle of the question.
greets_like_townhall() (
    printf '%s\r\n' 'GET /socket.io/?EIO=4&transport=websocket HTTP/1.1' 'Host: 127.0.0.1' 'Connection: Upgrade' \
        'Upgrade: websocket' 'Sec-WebSocket-Version: 13' 'Sec-WebSocket-Key: aXMgYW55Ym9keSBob21lPw==' '' >&3
    read -rt 5 answer && [[ $answer == *' 101 '* ]] && read -rt 5 -d '}' greeting && [[ $greeting == *'"sid":"townhall"'* ]]
) <&3 2>/dev/null

# Opens the game server for as long as the game runs, which takes the place of this very process, unless one is open
# already. `server` becomes its address: other programs may have the first ports. Nothing happens when the game is told
# to use another server.
open_townhall() {
    server=
    case " $* " in *" --server "*) return ;; esac
    local port free=
    for port in {8000..8009}; do
        if ! { exec 3<>"/dev/tcp/127.0.0.1/$port"; } 2>/dev/null; then
            free=${free:-$port}
        elif greets_like_townhall; then
            # File 3 stays open, or the server might close with another game before this one has come.
            server=ws://127.0.0.1:$port
            return
        fi
    done
    exec 3>&-
    port=${free:?"There is no free port for the game server."}
    server=ws://127.0.0.1:$port
    setsid node tools/townhall/townhall.js --trusting --port "$port" --packs build/run/resources/packs --while $$ </dev/null >build/run/townhall.log 2>&1 &
    # A newcomer's game that finds no server tells so after 2 s.
    until { exec 3<>"/dev/tcp/127.0.0.1/$port"; } 2>/dev/null || ! kill -0 $! 2>/dev/null; do sleep 0.1; done
    exec 3>&-
}

mkdir -p build/run/script build/run/userdata build/run/resources/packs
