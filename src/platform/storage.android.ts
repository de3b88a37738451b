import AsyncStorage from '@react-native-async-storage/async-storage';

/** Android reads no item of more than 2 MB, and a character takes up to three bytes. */
const LONGEST = 600_000;

/** What stands in place of a longer text, which lies beside it in pieces. No JSON begins so. */
const MARK = 'pieces:';

const placesOf = (key: string, held: string | null) =>
  held?.startsWith(MARK)
    ? Array.from({ length: Number(held.slice(MARK.length)) }, (_, place) => `${key}:${place}`)
    : [];

/** Where an item lies besides its own key. One that can't be read has no pieces. */
const heldPlaces = async (key: string) =>
  placesOf(key, await AsyncStorage.getItem(key).catch(() => null));

function piecesOf(text: string): string[] {
  const pieces: string[] = [];
  let rest = text;
  while (rest.length > LONGEST) {
    // Two halves of a character, such as a smiley, would both be lost.
    const isHalf = /[\uD800-\uDBFF]/.test(rest[LONGEST - 1]);
    const end = isHalf ? LONGEST - 1 : LONGEST;
    pieces.push(rest.slice(0, end));
    rest = rest.slice(end);
  }
  return pieces.length ? [...pieces, rest] : [];
}

export async function getItem(key: string): Promise<string | null> {
  const held = await AsyncStorage.getItem(key);
  const places = placesOf(key, held);
  if (!places.length) return held;
  return (await Promise.all(places.map((place) => AsyncStorage.getItem(place)))).join('');
}

export async function setItem(key: string, text: string): Promise<void> {
  const before = await heldPlaces(key);
  const pieces = piecesOf(text);
  // Together, or a text would be made of two.
  await AsyncStorage.multiSet([
    [key, pieces.length ? `${MARK}${pieces.length}` : text],
    ...pieces.map((piece, place): [string, string] => [`${key}:${place}`, piece]),
  ]);
  const left = before.slice(pieces.length);
  if (left.length) await AsyncStorage.multiRemove(left);
}

export async function removeItem(key: string): Promise<void> {
  await AsyncStorage.multiRemove([key, ...(await heldPlaces(key))]);
}
