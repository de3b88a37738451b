export const convertVersion2Int = (version: string | null | undefined): number | undefined =>
  version ? Number.parseInt(version.replaceAll('.', ''), 10) : undefined;

/** [major, minor, patch]. Ignores text after the numbers, such as "(55)". */
const parseVersion = (version: string) => {
  const [numbers] = /^[\d.]*/.exec(version)!;
  const [major = 0, minor = 0, patch = 0] = numbers.split('.').map(Number);
  return [major, minor, patch];
};

const WEIGHTS = [100, 10, 1];

/**
 * How far the installed version is behind the one in the store: 100 for each major version, 10 for
 * each minor and 1 for each patch version. Only the first number that differs counts.
 */
export const compareVersions = (store: string, running: string): number => {
  const [published, installed] = [parseVersion(store), parseVersion(running)];
  const differences = WEIGHTS.map(
    (weight, index) => weight * (published[index] - installed[index]),
  );
  return differences.find((difference) => difference !== 0) ?? 0;
};
