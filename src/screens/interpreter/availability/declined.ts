import type { Id } from '@/core/http/endpoints';
import type { CustomerTypeOfLanguage } from '@/store/languages/service';

export type Declined = { id: Id; name: string };
export type Language = { id: Id; name: string; declined: Declined[] };

type LanguageOfUser = { language_id?: Id; name?: string };

const isSame = (one: Id, other: Id) => String(one) === String(other);

/** Each language of an interpreter once, with the customer types that are declined for it. */
export const declinedByLanguage = (
  languages: LanguageOfUser[] | null | undefined,
  pairs: CustomerTypeOfLanguage[],
  types: Record<string, any>[],
): Language[] => {
  const found = new Map<string, Language>();
  for (const { language_id: id, name = '' } of languages ?? [])
    if (id !== undefined && !found.has(String(id)))
      found.set(String(id), { id, name, declined: [] });
  for (const { customer_type_id, language_id } of pairs) {
    const declined = found.get(String(language_id))?.declined;
    const type = types.find(({ id }) => isSame(id, customer_type_id));
    if (type && declined && !declined.some(({ id }) => isSame(id, type.id)))
      declined.push({ id: type.id, name: type.name });
  }
  return [...found.values()];
};

/** All pairs but that one, those included whose names nobody knows. */
export const without = (pairs: CustomerTypeOfLanguage[], type: Id, language: Id) =>
  pairs
    .filter((pair) => !(isSame(pair.customer_type_id, type) && isSame(pair.language_id, language)))
    .map(({ customer_type_id, language_id }) => ({ customer_type_id, language_id }));
