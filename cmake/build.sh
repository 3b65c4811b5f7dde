# What ./start, ./test and the others share:  root=FOLDER; . "$root/cmake/build.sh"; build TARGET...
# BUILD=NAME works in a folder of its own, so that several can build side by side.
build=$root/build/${BUILD:-default}
case $BUILD in *..*) echo "BUILD names a folder in build/" >&2 && exit 2 ;; esac

install_packages() {
    case $(cat /etc/debian_version) in 12.*) other='s/.*|//' ;; *) other='s/|.*//' ;; esac
    wanted=$(sed "s/#.*//; s/[[:space:]].*//; /^\$/d; $other" "$root/packages.txt")
    present=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' $wanted 2>/dev/null | sed -n 's/ installed$//p')
    missing=$(printf '%s\n' $wanted | grep -vxF "$present") || return 0
    echo "Installing" $missing
    [ "$(id -u)" = 0 ] && sudo= || sudo=sudo
    # Other sources may be dead: what counts is whether these packages can be had.
    $sudo sh -c 'apt-get update -q
        DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "$@"' sh $missing || {
        echo "Needed first, as root:  apt-get install" $missing >&2
        exit 1
    }
}

# Gives what root or a colleague has built to the program's owner and group: whoever may write in its folder can
# build next.
hand_over() {
    {
        [ -O "$root" ] || chown -R --reference="$root" "$root/build" || chgrp -R --reference="$root" "$root/build"
        [ ! "$(find "$root" -maxdepth 0 -perm -g=w)" ] || chmod -R g+w "$root/build"
    } 2>/dev/null || : # somebody else's files have been given already
}
hand_over_at_exit() {
    trap hand_over EXIT
    trap 'exit 130' HUP INT TERM
}

build() {
    if [ -e "$build/plenvo" ] && ! [ -w "$build" ]; then
        return # somebody else's checkout: what he has built will do
    fi
    mkdir -p "$build"
    (
        flock 9 # whoever else builds in this folder ends first
        hand_over_at_exit
        install_packages
        cd "$root" # CMake would note a link that led here
        # While a clock is ahead, files are dated in the future. Afterwards such sources would be planned without
        # end, and what was built would pass for newer than later changes.
        touch "$build/lock"
        find ./*.txt bench cmake sample src tests -newer "$build/lock" -exec touch {} +
        soon=$(($(date -r "$build/lock" +%s) + 60)) # a running test may write here now
        # What was built holds for one place and one compiler.
        plan="$root, $(c++ --version | head -n 1)"
        if [ "$(cat "$build/plan" 2>/dev/null)" != "$plan" ] ||
            [ "$(find "$build" -type f -newermt "@$soon")" ]; then
            # Only where CMake has planned: other files are somebody's own.
            [ ! -e "$build/CMakeCache.txt" ] || find "$build" -type f ! -name lock -delete
            # A folder called like a preset gets that one.
            cmake --list-presets | grep -qF "\"$BUILD\"" && preset=$BUILD || preset=default
            cmake -B "$build" --preset "$preset" >/dev/null
            echo "$plan" >"$build/plan"
        fi
        if [ -t 1 ]; then
            cmake --build "$build" --target "$@"
        else
            log=$(mktemp)
            cmake --build "$build" --target "$@" >"$log" 2>&1 && failed=0 || failed=1
            grep -vE '^(\[|-- |ninja: no work)' "$log" || : # errors and warnings
            rm "$log"
            exit $failed
        fi
    ) 9>"$build/lock"
}
