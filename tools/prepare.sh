# What ./play and ./check have in common: the packages, the build, the content. Read by them, not run.

say() { printf '%s\n' "$*"; }

# Looks only when the list has changed since all of it was there.
packages() {
  cmp -s packages.txt build/packages.txt && return
  local wanted missing
  wanted=$(grep -v '^#' packages.txt)
  missing=$(for p in $wanted; do dpkg-query -W -f '${db:Status-Status}' "$p" 2>/dev/null | grep -qx installed || echo "$p"; done)
  if [ -n "$missing" ]; then
    if ! command -v apt-get >/dev/null; then
      say "These packages of Debian 12 are missing, and there is no apt-get to fetch them:" $missing
      exit 1
    fi
    local root=
    if [ "$(id -u)" != 0 ]; then
      command -v sudo >/dev/null || { say "Please install as root: apt-get install" $missing; exit 1; }
      say "Some packages are missing; sudo may ask for your password."
      root=sudo
    fi
    say "Installing" $missing
    local quiet=-qq
    [ -t 1 ] && quiet=-q
    $root apt-get update $quiet &&
      $root env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $quiet $missing >build/install.log || {
      tail -20 build/install.log
      say "The packages could not be installed."
      exit 1
    }
  fi
  cp packages.txt build/packages.txt
}

# Shows how far the build is: in one line on a screen, in ten elsewhere.
progress() {
  local line done all rest last=0
  while IFS= read -r line; do
    [ "${line:0:1}" = '[' ] || continue
    read -r done all rest <<<"${line:1}"
    all=${all%]}
    [ "$all" -gt 3 ] 2>/dev/null || continue
    if [ -t 1 ]; then
      printf '\r\033[KBuilding %s of %s' "$done" "$all"
      last=1
    elif [ $((done * 10 / all)) -gt "$last" ]; then
      last=$((done * 10 / all))
      say "Building $done of $all"
    fi
  done
  [ -t 1 ] && [ "$last" = 1 ] && printf '\r\033[K'
  return 0
}

# build TARGET…: compiles what changed and makes the content.
build() {
  mkdir -p build
  packages
  if [ ! -f build/build.ninja ]; then
    say "Preparing the build"
    cmake -S . -B build -G Ninja >build/cmake.log 2>&1 || { tail -30 build/cmake.log; exit 1; }
  fi
  NINJA_STATUS='[%f %t] ' ninja -C build "$@" content 2>&1 | tee build/build.log | progress
  if [ "${PIPESTATUS[0]}" != 0 ]; then
    grep -vE '^\[|^ninja: Ent' build/build.log | head -60
    say "The build failed."
    exit 1
  fi
  build/tools/content/content content build || { say "The content could not be built."; exit 1; }
}

# game ARGUMENTS…: the game with a web service of its own, which ends with it. That of a play begins without players.
game() {
  local forPlay=
  case " $* " in *" --script "*) forPlay=--play ;; esac
  read -r GAME_SERVICE < <(exec build/tools/webservice/webservice $forPlay)
  export GAME_SERVICE
  exec build/jianghu "$@"
}
