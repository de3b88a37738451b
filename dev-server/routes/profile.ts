import { ensurePasswordsMatch } from '../accounts.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { formatDateTime, minutesFromNow } from '../clock.ts';
import { HttpError, rejection } from '../errors.ts';
import { findById, getById, nextId, remove } from '../lists.ts';
import { PROFILE_INCLUDES, serializeProfile, serializeTenants } from '../serializePeople.ts';

/** The longest time for which interpreters can be available for immediate bookings. */
const MAXIMUM_HOURS = 8;

const PREFERENCE_FIELDS = [
  'send_email',
  'send_push',
  'send_fax',
  'send_sms',
  'ios_sound_file',
  'android_sound_file',
];

/** Rejects fields that the record doesn't have. */
function changeFields(
  record: Record<string, any> | null,
  changes: Record<string, any>,
  name: string,
) {
  for (const [field, value] of Object.entries(changes)) {
    if (!record || !(field in record)) throw new HttpError(422, `Unknown field "${name}.${field}"`);
    record[field] = value;
  }
}

function changeProfile({ me, body }: RequestContext) {
  const {
    current_password,
    password,
    password_confirmation: _confirmation,
    customer_data = {},
    translator_data = {},
    translator_notification_setting = {},
    disallowed_customer_types,
    created_via: _origin,
    ...fields
  } = body;

  if (password !== undefined) {
    if (current_password !== me.password) throw rejection(['Your current password is wrong.']);
    ensurePasswordsMatch(body);
    me.password = password;
  }
  const { blacklisted_municipalities, ...interpreter } = translator_data;
  changeFields(me.customer_data, customer_data, 'customer_data');
  changeFields(me.translator_data, interpreter, 'translator_data');
  changeFields(
    me.translator_notification_setting,
    translator_notification_setting,
    'translator_notification_setting',
  );
  if (blacklisted_municipalities) {
    me.black_listed_municipalities = blacklisted_municipalities.map((id: number) => ({
      municipality_id: id,
    }));
  }
  if (disallowed_customer_types) {
    // If every declined customer type is declined for all languages, the app sends only the ids of
    // these types.
    me.disallowed_customer_types = disallowed_customer_types.map((each: any) =>
      typeof each === 'object' ? each : { customer_type_id: each, language_id: null },
    );
  }
  Object.assign(me, fields);
  return ok({ user: serializeProfile(me, []) });
}

function changePreferences({ me, body }: RequestContext) {
  if (body.preferences) me.preferences = body.preferences;
  for (const [name, changes] of Object.entries<Record<string, any>>(body.templates ?? {})) {
    const preference = me.user_notification_preference.find(
      ({ template }) => template.template_name === name && template.id === changes.template_id,
    );
    if (!preference) throw new HttpError(422, `Unknown notification template "${name}"`);
    for (const field of PREFERENCE_FIELDS) {
      if (field in changes) preference[field] = changes[field];
    }
  }
  return ok({});
}

export function addProfileRoutes(api: Api) {
  api.on('GET', '/api/v3/core/users/profile', { include: PROFILE_INCLUDES }, ({ me, query }) =>
    ok({ user: serializeProfile(me, query.include), tenants: serializeTenants(me) }),
  );

  api.on(
    'PUT',
    '/api/v3/core/users/profile',
    {
      body: [
        'created_via',
        'name',
        'phone',
        'mobile',
        'current_password',
        'password',
        'password_confirmation',
        'customer_data',
        'translator_data',
        'translator_notification_setting',
        'disallowed_customer_types',
      ],
    },
    changeProfile,
  );

  api.on('GET', '/api/v3/core/tenants', {}, ({ me }) => ok({ tenants: serializeTenants(me) }));

  api.on('GET', '/api/v3/core/settings', { filter: ['name'], access: 'app' }, ({ data, query }) =>
    ok({
      settings:
        query.filter.name === 'maintenance-mode'
          ? [{ id: 1, name: 'maintenance-mode', value: { mobile_app: data.maintenance } }]
          : [],
    }),
  );

  api.on(
    'POST',
    '/api/v3/core/user-notification-preference',
    { body: ['user_id', 'templates', 'preferences'] },
    changePreferences,
  );
  api.on('GET', '/api/v3/core/user-notification-preference/:id', {}, ({ me, params }) => {
    if (Number(params.id) !== me.id) throw new HttpError(403, 'Not your preferences');
    return ok({ item: { id: me.id, user_id: me.id, preferences: me.preferences } });
  });

  api.on(
    'PUT',
    '/api/v3/core/slider-seen/:id',
    { body: ['user_id'], required: ['user_id'] },
    ({ me, params }) => {
      getById(me.slider, Number(params.id), 'slider').pivot.status = 1;
      return ok({});
    },
  );

  api.on('GET', '/api/v3/core/max-available-hours', {}, () =>
    ok({ maximum_available_hours: MAXIMUM_HOURS }),
  );
  api.on(
    'PUT',
    '/api/v3/core/translators/availability',
    { body: ['available', 'available_for_hours'], required: ['available'] },
    ({ me, body }) => {
      if (!me.translator_data) throw new HttpError(403, 'Only interpreters are available');
      const [hours, minutes = 0] = String(body.available_for_hours ?? MAXIMUM_HOURS)
        .split(':')
        .map(Number);
      me.translator_data.available = body.available;
      me.translator_data.available_until = body.available
        ? formatDateTime(minutesFromNow(hours * 60 + minutes))
        : null;
      return ok({});
    },
  );

  api.on('GET', '/api/v3/core/translators/:id/employment-status', {}, ({ data, params }) => {
    const interpreters = data.people.filter((each) => each.translator_data);
    const interpreter = getById(interpreters, Number(params.id), 'interpreter');
    return { is_employed_translator: interpreter.translator_data!.is_employee };
  });

  api.on(
    'POST',
    '/api/v3/core/blacklisted-users',
    {
      // The feedback form sends the user's id as `customer_id`, other screens as `user_id`.
      body: ['user_id', 'customer_id', 'translator_id', 'customer_type', 'created_via'],
      required: ['translator_id'],
    },
    ({ data, me, body }) => {
      if ((body.user_id ?? body.customer_id) !== me.id) throw rejection(['Who blocks them?']);
      const translator = findById(data.people, body.translator_id);
      if (!translator?.translator_data) throw rejection(['There is no such interpreter.']);
      const entry = {
        id: nextId(data.people.flatMap((each) => each.blacklisted_users)),
        translator: { id: translator.id, name: translator.name },
      };
      me.blacklisted_users.push(entry);
      return ok(entry);
    },
  );
  api.on('DELETE', '/api/v3/core/blacklisted-users/:id', {}, ({ me, params }) => {
    const entry = getById(me.blacklisted_users, Number(params.id), 'blocked user');
    remove(me.blacklisted_users, entry);
    return ok({});
  });
}
