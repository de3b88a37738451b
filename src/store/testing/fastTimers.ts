/** Messages wait for the scenes to change, which takes no time in a test. */
const wait = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) => wait(act, ms / 20)) as typeof setTimeout;
