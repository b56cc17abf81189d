# Sourced by ./play and ./test: installs what is missing on this machine, and builds.

root=$(readlink -f "$(dirname "${BASH_SOURCE[0]}")/..")
# CMake can't stand these in a path: there a link with a plain name leads to the folder.
unfit='[][#$*;<>?\|"]| $'
if [[ $root =~ $unfit ]]; then
    link=~/.cache/verdane-places/$(md5sum <<<"$root" | cut -c1-12)
    mkdir -p "${link%/*}"
    ln -sfn "$root" "$link"
    root=$link
fi

# Steps that report "[12/887] ..." share one line of a terminal. A file gets one of them a minute.
show_progress() {
    local line width=0 due=$((SECONDS + 60))
    if [ -t 1 ]; then
        read -r _ width < <(stty -F /dev/tty size 2>/dev/null) || true
        ((width)) || width=80  # it doesn't say
    fi
    while IFS= read -r line; do
        if ! [[ $line =~ ^\[[0-9]+(/[0-9]+|%)\]\  ]]; then
            ((width == 0)) || printf '\r\e[K'
            echo "$line"
        elif ((width)); then
            printf '\r%s\e[K' "${line:0:width-1}"
        elif ((SECONDS >= due)); then
            echo "$line"
            due=$((SECONDS + 60))
        fi
    done
    ((width == 0)) || printf '\r\e[K'
}

# alone PLACE COMMAND...: whoever comes while another is at that place waits for him, and says so. What the command
# starts doesn't hold the place, and where nothing can be locked nobody waits.
alone() (
    exec 9<"$1"
    flock -n 9 2>/dev/null || [ $? != 1 ] || {
        echo "Another command installs or builds here. Waiting for it to end."
        flock 9
    }
    "${@:2}" 9<&-
)

installed() { dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p'; }
# The release's own clang first, the others from the oldest on.
offered() {
    LC_ALL=C apt-cache depends clang 2>/dev/null | sed -n 's/^ *Depends: //p'
    apt-cache pkgnames | sort -V
}

# missing_packages [offered]: what is not installed of cmake/packages.txt, by names that exist in these lists.
missing_packages() {
    { installed; "$@"; } | awk '
        NR == FNR {
            exists[$1]
            if (!clang && /^clang-[0-9]+$/ && substr($1, 7) + 0 >= 16) clang = substr($1, 7)
        }
        NR > FNR && !/^#/ {
            sub(/\*/, clang ? clang : 16, $1)
            count = split($1, names, "|")
            for (i = 1; i < count && !(names[i] in exists); ++i);
            print names[i]
        }' - "$root/cmake/packages.txt" | sort -u | comm -23 - <(installed | sort -u)
}

install_missing() {
    command -v apt-get >/dev/null || return 0  # the build says what it lacks
    [ -z "$(missing_packages)" ] || alone /var/lib/dpkg install_packages
}

as_root() {
    if [ "$(id -u)" = 0 ]; then "$@"; else command -v sudo >/dev/null && sudo "$@"; fi
}

install_packages() {
    local missing reason whose=
    [ -n "$(missing_packages)" ] || return 0  # the one before has installed them
    echo "Some packages are missing. Asking for the newest lists."
    # It ends with 100 when it could not read some source, which may have nothing of ours. All else is sudo's refusal.
    as_root apt-get update -qq || [ $? = 100 ] || {
        apt-cache show clang &>/dev/null || whose=' (by their names in Debian 12, as "apt-get update" never ran)'
        printf 'These packages are missing, and you have no right to install them%s:\n%s\n' \
            "$whose" "$(missing_packages offered)" >&2
        exit 1
    }
    missing=$(missing_packages offered)
    echo "Installing, with all that they need:" $missing
    # A pipe of its own tells how far it is, and is made in there, since sudo lets no other one through.
    # shellcheck disable=SC2086
    as_root env DEBIAN_FRONTEND=noninteractive sh -c \
        'apt-get install -y -qq --no-install-recommends -o APT::Status-Fd=3 "$@" 3>&1 >/dev/null' install $missing |
        sed -nu 's/^\(dl\|pm\)status:[^:]*:\([0-9]*\)[^:]*:/[\2%] /p' | show_progress || {
        # shellcheck disable=SC2086
        reason=$(as_root apt-get install -q -s --no-install-recommends $missing 2>/dev/null) || echo "$reason" >&2
        exit 1
    }
}

# $compiler if it is a clang from version 16 on, else the oldest such, or the one without a number.
find_clang() {
    local name version
    for name in "${compiler-}" $(compgen -c clang++- | grep -x 'clang++-[0-9]*' | sort -uV) clang++; do
        version=$("$name" --version 2>/dev/null | sed -n 's/.*clang version \([0-9]*\).*/\1/p')
        [ "${version:-0}" -lt 16 ] || { command -v "$name" && return; }
    done
}

# has SIGN: whether it is there, as the second column of cmake/packages.txt names it.
has() {
    local font
    case $1 in
    'clang++>=16') [ -n "$(find_clang)" ] ;;
    *.asan) compgen -G "$("$(find_clang)" -print-resource-dir)/lib/*/$1*" ;;
    *.pc) if command -v pkg-config; then pkg-config --exists "${1%.pc}"; else compgen -G "/usr/*/pkgconfig/$1"; fi ;;
    *.h) [ -e "/usr/include/$1" ] || "$(find_clang)" -x c++ -E -include "$1" /dev/null ;;
    font:*) font=${1#*:} && fc-list "${font//_/ }" | grep . ;;
    /*) [ -e "$1" ] ;;
    *) command -v "$1" ;;
    esac >/dev/null 2>&1
}

# Tells all at once, so that nobody has to try again and again.
tell_lacks() {
    local package signs sign lacks=
    while read -r package signs; do
        for sign in $signs; do
            has "$sign" && continue
            [[ $sign != font:* ]] || sign=${sign//[:_]/ }
            lacks+="  $sign  (Debian: ${package%%|*})"$'\n'
        done
    done < <(grep -v '^#' "$root/cmake/packages.txt")
    [ -z "$lacks" ] || {
        printf 'To build the game, this system lacks:\n%s' "$lacks" >&2
        exit 1
    }
}

# How many sources to compile at once: one on each core, or on every other one while the machine is busy.
jobs_at_once() {
    local cores running
    cores=$(nproc)
    IFS=' /' read -r _ _ _ running _ </proc/loadavg
    echo $((running > cores ? (cores + 1) / 2 : cores))
}

# build FOLDER "CMAKE OPTIONS" TARGET...: build/play is guarded by the file ./play, build/test by ./test.
build() { alone "$root/$1" build_targets "$@"; }

# configured NAME: what the build folder was configured with.
configured() { sed -n "s/^$1:[A-Z]*=//p" "$folder/CMakeCache.txt" 2>/dev/null || true; }

build_targets() {
    local folder=$root/build/$1 options=$2 processor_minutes=70 clang generated
    shift 2
    clang=$(configured CMAKE_CXX_COMPILER)
    # It is full of the paths that it was configured with, and a moved or copied one would go back to them.
    if [[ $clang != *clang* || ! -x $clang ]] || ! [ "$(configured CMAKE_HOME_DIRECTORY)" -ef "$root" ]; then
        rm -rf "$folder"
    fi
    [ -f "$folder/.ninja_log" ] ||
        echo "The first build takes up to about $((processor_minutes / $(nproc) + 1)) minutes here. Later ones make only what has changed."
    generated=$folder/CMakeFiles/cmake.check_cache
    # A change of the installed packages may have outdated the precompiled headers, and all that was found there.
    # Other systems than Debian show it by the list of their libraries.
    if [ ! -f "$folder/build.ninja" ] || [ ! -d ~/.cache/verdane-headers ] ||
        [ /var/lib/dpkg/status -nt "$generated" ] || [ /etc/ld.so.cache -nt "$generated" ]; then
        command -v apt-get >/dev/null || tell_lacks
        # shellcheck disable=SC2086
        PWD=$root cmake -S "$root" -B "$folder" -G Ninja -U '[!C]*' -U CCACHE $options >/dev/null
    fi
    # An object is as old as the beginning of its build: a header that was saved meanwhile outdates it.
    [ ! -f "$folder/begun" ] || find "$folder" -name '*.o' -newer "$folder/begun" -exec touch -r "$folder/begun" {} +
    touch "$folder/begun"
    ninja -C "$folder" -k 20 -j "$(jobs_at_once)" "$@" 2>&1 |
        sed -u '/^env CCACHE_/d; /^: && /d; /^-- /d; /^ninja: \(Entering\|no work\)/d' | show_progress
}

# play_script BUILD_FOLDER FILE [OPTION]...: a first line "# options: --settled" adds options of its own.
play_script() {
    local folder=$1 script=$2
    shift 2
    # shellcheck disable=SC2046
    "$folder/game" --content "$folder/content" --content "$root/content" --script "$script" --seed 1 \
        $(sed -n '1s/^# options://p' "$script") "$@"
}
