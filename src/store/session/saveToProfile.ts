import { isFlagOn } from '@/core/serverValues';
import { isRecord, mergeAndSend } from '../kit';
import type { Id, ShownProfile, User } from '../user/records';
import { showSaved } from './account';
import { profiles } from './profiles';

/** Fields of a profile, with the names and types that the server expects. */
type SentFields = Record<string, any>;

/**
 * Returns the stored values of the fields in `sent`. Flags become booleans: the server may store
 * them as "0", or leave them out.
 */
const pickFields = (record: SentFields | null | undefined, sent: SentFields): SentFields =>
  Object.fromEntries(
    Object.entries(sent).map(([field, value]) => {
      const stored = record?.[field];
      if (isRecord(value)) return [field, pickFields(stored, value)];
      return [field, typeof value === 'boolean' ? isFlagOn(stored) : stored];
    }),
  );

/** Converts a profile to the format of requests. Returns only the fields that `sent` contains. */
const toSentFields = (user: User, sent: SentFields): SentFields => {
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

/** Merges saved fields into a profile. Reverses `toSentFields`. */
const applyChanges = (user: User, sent: SentFields): User => {
  const {
    created_via: _createdVia,
    user_id: _userId,
    translator_data,
    templates = {},
    ...otherFields
  } = sent;
  const { blacklisted_municipalities: municipalities, ...interpreterFields } =
    translator_data ?? {};
  const merged = Object.entries(otherFields).map(([field, value]) => [
    field,
    isRecord(value) ? { ...(user as SentFields)[field], ...value } : value,
  ]);
  return {
    ...user,
    ...Object.fromEntries(merged),
    ...(translator_data && { translator_data: { ...user.translator_data, ...interpreterFields } }),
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

/**
 * If all exclusions apply to all languages, the server expects only the ids of the customer types,
 * not pairs of customer type and language.
 */
const shortenExclusions = <Sent extends SentFields>(sent: Sent): Sent => {
  const pairs: SentFields[] | undefined = sent.disallowed_customer_types;
  return pairs?.every(({ language_id }) => !language_id)
    ? { ...sent, disallowed_customer_types: pairs.map((pair) => pair.customer_type_id) }
    : sent;
};

/**
 * Saves changes of the profile. `shown` is the profile that the form was filled from. The server
 * only accepts lists and settings as a whole, so changes from the user's other devices are merged
 * first.
 */
export function* saveToProfile<Sent extends SentFields>(
  changes: Sent,
  shown: ShownProfile | null | undefined,
  send: (whole: Sent) => Promise<unknown>,
) {
  yield* mergeAndSend({
    key: ['profile', ...Object.keys(changes)],
    desired: changes,
    base: shown ? toSentFields(shown, changes) : undefined,
    fetchCurrent: async () => toSentFields((await profiles.user()).user, changes),
    send: (whole) => send(shortenExclusions(whole)),
  });
  yield* showSaved((record) => applyChanges(record, changes));
}
