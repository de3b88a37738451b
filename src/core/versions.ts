/** A version text without its points, as one number: "2.4.1" is 241. */
export const convertVersion2Int = (version: string | null | undefined): number | undefined =>
  version ? Number.parseInt(version.replaceAll('.', ''), 10) : undefined;

const partsOf = (version: string) => (/^[\d.]*/.exec(version)?.[0] ?? '').split('.');

/** Below, at or above 0 when the first version is older than, the same as or newer than the second. */
const order = (first: string[], second: string[]) => {
  for (let place = 0; place < Math.max(first.length, second.length); place += 1) {
    const difference = Number(first[place] ?? 0) - Number(second[place] ?? 0);
    if (difference) return difference;
  }
  return 0;
};

/** How far the store is ahead: 0 is the same version, 1 the smallest step, more asks for an update. */
export const compareVersions = (store: string, running: string): number => {
  const versions = [partsOf(store), partsOf(running)];
  const ahead = order(versions[0], versions[1]);
  if (ahead === 0) return 0;
  const digits = versions.map((parts) => parts.join(''));
  const length = Math.max(...digits.map((text) => text.length));
  const [published, installed] = digits.map((text) => Number(text.padEnd(length, '0')));
  const difference = published - installed;
  if (Math.sign(difference) === Math.sign(ahead)) return difference;
  return ahead < 0 ? -1 : 10;
};
