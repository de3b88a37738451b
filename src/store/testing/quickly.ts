/** Messages wait for the scenes to change, which takes no time in a test. */
const wait = setTimeout;
jest
  .spyOn(globalThis, 'setTimeout')
  .mockImplementation(((act: () => void, ms = 0) => wait(act, ms / 20)) as typeof setTimeout);
