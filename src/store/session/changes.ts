import { isSwitchOn } from '@/core/isSwitchOn';
import { isRecord, mergeAndSend } from '../kit';
import type { Id, ShownProfile, User } from '../user/records';
import { showSaved } from './account';
import { profiles } from './profiles';

/** Changes of a profile, by the names and in the shapes in which they are sent. */
type Fields = Record<string, any>;

/** What a record says of these fields, and of no others. A switch may be stored as "0", or not at all. */
const partOf = (held: Fields | null | undefined, sent: Fields): Fields =>
  Object.fromEntries(
    Object.entries(sent).map(([field, value]) => {
      const stored = held?.[field];
      if (isRecord(value)) return [field, partOf(stored, value)];
      return [field, typeof value === 'boolean' ? isSwitchOn(stored) : stored];
    }),
  );

/** What a profile says of that which is sent. */
const standingIn = (user: User, sent: Fields): Fields => {
  const templates = user.user_notification_preference
    ?.filter((entry) => entry.template)
    .map((entry) => {
      const { id: template_id, template_name } = entry.template!;
      return [template_name, { ...entry, template_id, user_id: user.id }];
    });
  return partOf(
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

/** The other way round: the profile in which that was saved. */
const withSaved = (user: User, sent: Fields): User => {
  const { disallowed_customer_types: declined, translator_data, templates = {}, ...more } = sent;
  const { created_via: _origin, user_id: _owner, ...others } = more;
  const { blacklisted_municipalities: places, ...interpreter } = translator_data ?? {};
  const merged = Object.entries(others).map(([field, value]) => [
    field,
    isRecord(value) ? { ...(user as Fields)[field], ...value } : value,
  ]);
  return {
    ...user,
    ...Object.fromEntries(merged),
    ...(translator_data && { translator_data: { ...user.translator_data, ...interpreter } }),
    ...(declined && { disallowed_customer_types: declined }),
    ...(places && {
      black_listed_municipalities: places.map((municipality_id: Id) => ({ municipality_id })),
    }),
    user_notification_preference: user.user_notification_preference?.map((entry) => ({
      ...entry,
      ...templates[entry.template?.template_name ?? ''],
    })),
  };
};

/** What is declined for all languages goes by its id alone. */
const inShort = <Sent extends Fields>(sent: Sent): Sent => {
  const pairs: Fields[] | undefined = sent.disallowed_customer_types;
  return pairs?.every(({ language_id }) => !language_id)
    ? { ...sent, disallowed_customer_types: pairs.map((pair) => pair.customer_type_id) }
    : sent;
};

/**
 * Saves changes of the profile, of whose lists and settings the back-end takes only the whole. `shown` is
 * the record that the form was filled from: what another phone has changed since isn't undone.
 */
export function* saveToProfile<Sent extends Fields>(
  wanted: Sent,
  shown: ShownProfile | null | undefined,
  send: (whole: Sent) => Promise<unknown>,
): Generator<any, void, any> {
  yield* mergeAndSend({
    key: ['profile', ...Object.keys(wanted)],
    desired: wanted,
    base: shown ? standingIn(shown, wanted) : undefined,
    fetchCurrent: async () => standingIn((await profiles.user()).user, wanted),
    send: (whole) => send(inShort(whole)),
  });
  yield* showSaved((held) => withSaved(held, wanted));
}
