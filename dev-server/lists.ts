import { HttpError } from './errors.ts';

interface WithId {
  id: number;
}

export const nextId = (list: WithId[]) => Math.max(0, ...list.map(({ id }) => id)) + 1;

export const findById = <Item extends WithId>(list: Item[], id: number | null | undefined) =>
  list.find((each) => each.id === id);

/** Like `findById`, but throws an error with status 404 if there is no such record. */
export function getById<Item extends WithId>(list: Item[], id: number, name: string): Item {
  const item = findById(list, id);
  if (!item) throw new HttpError(404, `There is no ${name} #${id}`);
  return item;
}

export function remove<Item>(list: Item[], item: Item) {
  list.splice(list.indexOf(item), 1);
}
