# Sourced by ./play and ./test: installs what is missing on this machine, and builds.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

install_missing() {
    command -v dpkg-query >/dev/null || return 0  # no Debian: the build says what it lacks
    local missing
    missing=$(comm -23 <(sort -u "$root/cmake/packages.txt") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    local as_root=
    if [ "$(id -u)" != 0 ]; then
        if ! command -v sudo >/dev/null; then
            printf 'These packages are missing, and neither root nor sudo is there to install them:\n%s\n' "$missing" >&2
            exit 1
        fi
        as_root=sudo
    fi
    echo "Installing:" $missing
    $as_root apt-get update -qq
    # shellcheck disable=SC2086
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build FOLDER "CMAKE OPTIONS" TARGET...
build() {
    local folder=$root/build/$1 options=$2
    shift 2
    grep -qs 'CMAKE_CXX_COMPILER:.*clang' "$folder/CMakeCache.txt" || rm -rf "$folder"
    # A change of the installed packages may have outdated the precompiled headers.
    if [ ! -f "$folder/build.ninja" ] || [ /var/lib/dpkg/status -nt "$folder/CMakeFiles/cmake.check_cache" ] ||
        [ ! -d ~/.cache/verdane-headers ]; then
        # shellcheck disable=SC2086
        cmake -S "$root" -B "$folder" -G Ninja $options >/dev/null
    fi
    # Several work trees may build at once: each holds back while the machine is busy.
    ninja -C "$folder" --quiet -k 20 -j "$(nproc)" -l "$(($(nproc) * 2))" "$@" | sed -u "/^env CCACHE_/d; /^: && /d"
}

# play_script BUILD_FOLDER FILE [OPTION]...: a first line "# options: --settled" adds options of its own.
play_script() {
    local folder=$1 script=$2
    shift 2
    # shellcheck disable=SC2046
    "$folder/game" --content "$folder/content" --content "$root/content" --script "$script" --seed 1 \
        $(sed -n '1s/^# options://p' "$script") "$@"
}
