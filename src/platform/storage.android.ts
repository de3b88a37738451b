import AsyncStorage from '@react-native-async-storage/async-storage';

/**
 * The longest text that is stored as one item. AsyncStorage can't read items of more than 2 MB on
 * Android, and a character takes up to three bytes.
 */
const MAX_LENGTH = 600_000;

/**
 * A text longer than `MAX_LENGTH` is split into parts with their own keys. The text's own key then
 * stores this prefix, which no JSON starts with, and the number of parts.
 */
const PARTS_PREFIX = 'pieces:';

const partKeysOf = (key: string, item: string | null) =>
  item?.startsWith(PARTS_PREFIX)
    ? Array.from(
        { length: Number(item.slice(PARTS_PREFIX.length)) },
        (_, index) => `${key}:${index}`,
      )
    : [];

/**
 * The keys of the parts of a long text. Empty if the text is stored as one item, or can't be read.
 */
const findPartKeys = async (key: string) =>
  partKeysOf(key, await AsyncStorage.getItem(key).catch(() => null));

function splitText(text: string): string[] {
  const parts: string[] = [];
  let rest = text;
  while (rest.length > MAX_LENGTH) {
    // Don't split a surrogate pair, such as an emoji: both halves would be lost.
    const isSurrogate = /[\uD800-\uDBFF]/.test(rest[MAX_LENGTH - 1]);
    const end = isSurrogate ? MAX_LENGTH - 1 : MAX_LENGTH;
    parts.push(rest.slice(0, end));
    rest = rest.slice(end);
  }
  return parts.length ? [...parts, rest] : [];
}

export async function getItem(key: string): Promise<string | null> {
  const item = await AsyncStorage.getItem(key);
  const partKeys = partKeysOf(key, item);
  if (!partKeys.length) return item;
  return (await Promise.all(partKeys.map((partKey) => AsyncStorage.getItem(partKey)))).join('');
}

export async function setItem(key: string, text: string): Promise<void> {
  const oldPartKeys = await findPartKeys(key);
  const parts = splitText(text);
  // Write all parts in one transaction, so that a text never consists of old and new parts.
  await AsyncStorage.multiSet([
    [key, parts.length ? `${PARTS_PREFIX}${parts.length}` : text],
    ...parts.map((part, index): [string, string] => [`${key}:${index}`, part]),
  ]);
  const unusedKeys = oldPartKeys.slice(parts.length);
  if (unusedKeys.length) await AsyncStorage.multiRemove(unusedKeys);
}

export async function removeItem(key: string): Promise<void> {
  await AsyncStorage.multiRemove([key, ...(await findPartKeys(key))]);
}
