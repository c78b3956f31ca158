# What ./play and ./check have in common: the packages, the build, the content. Read by them, not run.

[ -n "$BASH_VERSION" ] || exec bash "$self" "$@"  # for whoever says "sh play"

say() { printf '%s\n' "$*"; }

# stop WHY: the end, with the causes that logs tell badly or not at all.
stop() {
  say "$1"
  [ "$(df --output=avail build | tail -1)" -gt 100000 ] || say "The disk is full: the game needs 2 GB here."
  [ -z "$(find build ! -writable -print -quit)" ] || say "Parts of it are another user's: sudo chown -R $(id -un) build"
  exit 1
}

# What there is stands at the top of each command.
case " $* " in *' --help '* | *' -h '*) sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$self"; exit ;; esac

[ -w "$TMPDIR" ] || unset TMPDIR  # what is set here and there, and isn't there

# Who stops the build by Ctrl+C hears of no failure.
trap 'echo; exit 130' INT

# progress WORD: shows how far lines like "[3 20] …" have come, in one line on a screen, in ten elsewhere.
progress() {
  local line done all last=0
  while IFS= read -r line; do
    [ "${line:0:1}" = '[' ] || continue
    read -r done all _ <<<"${line:1}"
    all=${all%]}
    [ "$all" -gt 3 ] 2>/dev/null || continue
    if [ -t 1 ]; then
      printf '\r\033[K%s %s of %s' "$1" "$done" "$all"
      last=1
    elif [ $((done * 10 / all)) -gt "$last" ]; then
      last=$((done * 10 / all))
      say "$1 $done of $all"
    fi
  done
  [ -t 1 ] && [ "$last" = 1 ] && printf '\r\033[K'
  return 0
}

# Each package that is new or renewed is fetched, unpacked, then set up.
steps_of_apt() {
  local line n all=0 done=0
  while IFS= read -r line; do
    case $line in
      *' newly installed, '*' to remove and '*)  # "2 upgraded, 3 newly installed, 0 to remove and 9 not upgraded."
        for n in ${line%,*}; do [[ $n = *[!0-9]* ]] || all=$((all + 3 * n)); done
        ;;
      Get:* | Unpacking* | 'Setting up'*) done=$((done + 1)) && say "[$done $all]" ;;
    esac
  done
}

# Looks each time: the folder may have been built on another machine.
packages() {
  local missing root=
  missing=$(grep -v '^#' packages.txt |
    grep -vxFf <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p'))
  [ -n "$missing" ] || return 0
  if ! command -v apt-get >/dev/null; then
    say "These packages of Debian are missing, and there is no apt-get to fetch them:" $missing
    exit 1
  fi
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null && say "Some packages are missing; sudo may ask for your password." && sudo true ||
      { say "Please install as root: apt-get install" $missing; exit 1; }
    root=sudo
  fi
  say "Installing" $missing
  $root apt-get update -qq  # what fails here may be a source that nothing is needed from
  $root env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
    -o DPkg::Lock::Timeout=300 $missing 2>&1 |  # a system that updates itself just now is waited for
    tee build/install.log | steps_of_apt | progress Installing
  if [ "${PIPESTATUS[0]}" != 0 ]; then
    tail -20 build/install.log
    stop "The packages could not be installed."
  fi
}

# build TARGET…: compiles what changed and makes the content.
build() {
  mkdir -p build 2>/dev/null
  if ! [ -w build ]; then
    say "Nothing can be written in $PWD/build. Copy the folder, or make it yours: sudo chown -R $(id -un) '$PWD'"
    [ "$1" = jianghu ] && [ -e build/jianghu ] || exit 1
    say "The game starts as it was built."
    return
  fi
  exec 9<build
  flock -n 9 || { say "Waiting for another build of this folder"; flock 9; }
  packages
  # What an archive or a wrong clock dates ahead would count as changed until then.
  find . -path ./build -prune -o -type f -newermt now -exec touch {} +
  # The build holds whole paths and what its compiler is like: elsewhere, or with another one, it begins anew.
  local place
  place="$PWD, $(g++ --version | head -1)"
  if [ "$(cat build/place 2>/dev/null)" != "$place" ]; then
    say "Preparing the build. The first time takes some minutes, then everything is kept."
    find build -name '*.gch' -delete  # another compiler refuses them
    cmake --fresh -S . -B build -G Ninja -D CMAKE_CXX_COMPILER=g++ >build/cmake.log 2>&1 ||
      { tail -30 build/cmake.log; stop "The build could not be prepared."; }
    say "$place" >build/place
  fi
  NINJA_STATUS='[%f %t] ' ninja -C build "$@" content 2>&1 | tee build/build.log | progress Building
  if [ "${PIPESTATUS[0]}" != 0 ]; then
    grep -vE '^\[|^ninja: Ent' build/build.log | head -60
    stop "The build failed."
  fi
  build/tools/content/content content build || stop "The content could not be built."
  exec 9<&-
}

# game ARGUMENTS…: the game with a web service of its own, which ends with it. That of a play begins without players
# and has a folder for both, gone afterwards.
game() {
  local players=() folder
  case " $* " in
    *' --script '*) players=(--play) ;;
    *' developer '*) players=(--data build/developer/service) ;;
  esac
  read -r GAME_SERVICE folder < <(exec build/tools/webservice/webservice "${players[@]}")
  [ -n "$GAME_SERVICE" ] || { echo "Without its web service the game can't keep anything, so it doesn't start."; exit 1; }
  export GAME_SERVICE
  [ -n "$folder" ] && export TMPDIR=$folder
  exec build/jianghu "$@"
}
