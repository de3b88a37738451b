import { call } from 'redux-saga/effects';

/** The last wish of which a part was refused, and how many parts before it were taken. */
let unfinished: { wish: string; taken: number } | undefined;

/**
 * Carries out a wish that takes several requests. After a failure, the next try of the same wish goes
 * on with the part that was refused: the others would be there twice, or be refused for that.
 */
export function* inParts(
  wish: object,
  ...parts: (() => Promise<unknown>)[]
): Generator<any, void, any> {
  const text = JSON.stringify(wish);
  const own = unfinished?.wish === text ? unfinished : { wish: text, taken: 0 };
  unfinished = own;
  for (const part of parts.slice(own.taken)) {
    yield call(part);
    own.taken += 1;
  }
  unfinished = undefined;
}
