import { isFlagOn } from '@/core/serverValues';
import { isRecord, mergeAndSend } from '../kit';
import type { Id, ShownProfile, User } from '../user/records';
import { showSaved } from './account';
import { profiles } from './profiles';

/** Changed fields of a profile, in the names and types in which they are sent. */
type Fields = Record<string, any>;

/**
 * Picks the fields of `sent` from a record. Switches become true or false: the server may store
 * them as "0", or leave them out.
 */
const pickFields = (record: Fields | null | undefined, sent: Fields): Fields =>
  Object.fromEntries(
    Object.entries(sent).map(([field, value]) => {
      const stored = record?.[field];
      if (isRecord(value)) return [field, pickFields(stored, value)];
      return [field, typeof value === 'boolean' ? isFlagOn(stored) : stored];
    }),
  );

/** The profile's current values of the sent fields, in the types in which they are sent. */
const currentValues = (user: User, sent: Fields): Fields => {
  const templates = user.user_notification_preference
    ?.filter((entry) => entry.template)
    .map((entry) => {
      const { id: template_id, template_name } = entry.template!;
      return [template_name, { ...entry, template_id, user_id: user.id }];
    });
  return pickFields(
    {
      ...user,
      created_via: sent.created_via,
      disallowed_customer_types: user.disallowed_customer_types?.map(
        ({ customer_type_id, language_id }) => ({ customer_type_id, language_id }),
      ),
      translator_data: {
        ...user.translator_data,
        blacklisted_municipalities: user.black_listed_municipalities?.map(
          ({ municipality_id }) => municipality_id,
        ),
      },
      templates: Object.fromEntries(templates ?? []),
    },
    sent,
  );
};

/** The profile after the sent fields were saved: the reverse of `currentValues`. */
const applyChanges = (user: User, sent: Fields): User => {
  const {
    disallowed_customer_types: excludedTypes,
    translator_data,
    templates = {},
    ...more
  } = sent;
  const { created_via: _origin, user_id: _owner, ...others } = more;
  const { blacklisted_municipalities: municipalities, ...interpreter } = translator_data ?? {};
  const merged = Object.entries(others).map(([field, value]) => [
    field,
    isRecord(value) ? { ...(user as Fields)[field], ...value } : value,
  ]);
  return {
    ...user,
    ...Object.fromEntries(merged),
    ...(translator_data && { translator_data: { ...user.translator_data, ...interpreter } }),
    ...(excludedTypes && { disallowed_customer_types: excludedTypes }),
    ...(municipalities && {
      black_listed_municipalities: municipalities.map((municipality_id: Id) => ({
        municipality_id,
      })),
    }),
    user_notification_preference: user.user_notification_preference?.map((entry) => ({
      ...entry,
      ...templates[entry.template?.template_name ?? ''],
    })),
  };
};

/** The server expects plain ids for customer types that are excluded in all languages. */
const shortenExclusions = <Sent extends Fields>(sent: Sent): Sent => {
  const pairs: Fields[] | undefined = sent.disallowed_customer_types;
  return pairs?.every(({ language_id }) => !language_id)
    ? { ...sent, disallowed_customer_types: pairs.map((pair) => pair.customer_type_id) }
    : sent;
};

/**
 * Saves changes of the profile. The server accepts lists and settings only as a whole, so changes
 * that were made on another device since `shown`, the profile in the form, are merged first.
 */
export function* saveToProfile<Sent extends Fields>(
  changes: Sent,
  shown: ShownProfile | null | undefined,
  send: (whole: Sent) => Promise<unknown>,
) {
  yield* mergeAndSend({
    key: ['profile', ...Object.keys(changes)],
    desired: changes,
    base: shown ? currentValues(shown, changes) : undefined,
    fetchCurrent: async () => currentValues((await profiles.user()).user, changes),
    send: (whole) => send(shortenExclusions(whole)),
  });
  yield* showSaved((record) => applyChanges(record, changes));
}
