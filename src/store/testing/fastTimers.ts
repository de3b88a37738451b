/** Import this to run timers 20 times faster. Messages are delayed only because of animations. */
const wait = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) => wait(act, ms / 20)) as typeof setTimeout;
