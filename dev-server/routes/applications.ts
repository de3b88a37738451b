/*
 * Serves the public forms for two kinds of applicant: job candidates at a partner and interpreters
 * who register. A job application is only stored in `data.forms`, where later requests look for
 * the same email address. An interpreter's application instead creates an account and a person in
 * `data.people` within the same request. The list of interpreter fields feeds both the form that
 * is displayed and the keys that the POST route accepts and requires, so the two stay in step.
 */
import { HttpError, rejection } from '../errors.ts';
import type { Data } from '../data.ts';
import { type Api, ok } from '../api.ts';
import { createInterpreter } from '../seed/people.ts';
import { languages } from '../seed/reference.ts';
import { createAccount, isTaken } from './registration.ts';

/**
 * The ids recur as the keys of `opt_choices` below: the services under 1, such as
 * 'Undersköterska', belong to 'Vård'. Change both together.
 */
const industries = { 1: 'Vård', 2: 'Lager', 3: 'Event' };

const fields = [
  { id: 1, key: 'industries', choices: industries },
  {
    id: 2,
    key: 'services',
    opt_choices: {
      1: { title: 'Undersköterska', care: 'Personlig assistent' },
      2: { title: 'Plockare', truck: 'Truckförare' },
      3: { title: 'Värd', stage: 'Scenbyggare' },
    },
  },
  { id: 3, key: 'custom_availability', choices: { 1: 'Dagtid', 2: 'Kvällar', 3: 'Helger' } },
];

const application = [
  'first_name',
  'last_name',
  'email',
  'address',
  'mobile',
  'is_interpreter',
  'is_text_translator',
  'is_internal_staff',
  'is_devs',
  'industries',
  'availability',
  'gdpr',
  'services',
  'languages',
  'has_driving_license',
  'city',
  'gender',
];

/**
 * The fields of the form with which interpreters apply. Simplified: the server approves
 * applications at once. In reality, staff review them.
 */
const interpreterFields = [
  { key: 'name', label: 'Namn', type: 'text' },
  { key: 'email', label: 'E-post', hint: 'Med den loggar du in.', type: 'email' },
  { key: 'password', label: 'Lösenord', type: 'password' },
  { key: 'password_confirmation', label: 'Bekräfta lösenordet', type: 'password' },
  {
    key: 'languages',
    label: 'Språk',
    type: 'languages',
    choices: languages.map(({ id, name }) => ({ id, name })),
  },
  { key: 'mobile', label: 'Mobil', type: 'phone' },
  { key: 'address', label: 'Adress', type: 'address' },
  { key: 'gender', label: 'Kön', type: 'dropdown', choices: { female: 'Kvinna', male: 'Man' } },
  {
    key: 'travel',
    label: 'Hur reser du?',
    type: 'travel_mode',
    choices: { car: 'Bil', bus: 'Buss' },
  },
  { key: 'about', label: 'Om dig', hint: 'Några rader räcker.', type: 'text' },
];
/**
 * Counts from the top of `interpreterFields`: `name` to `languages` are required, the rest
 * optional. Moving or inserting a field therefore changes which ones are mandatory.
 */
const REQUIRED = 5;

/**
 * Runs both checks before it creates an account, so a rejected application adds nobody to
 * `data.people`. `languages` has no fallback here and relies on the route's list of required
 * fields, while a missing gender or address becomes an empty string.
 */
function registerInterpreter(data: Data, body: Record<string, any>) {
  if (isTaken(data, body.email)) throw rejection(['The email has already been taken.']);
  if (body.password !== body.password_confirmation) {
    throw rejection(['The password confirmation does not match.']);
  }
  const account = createAccount(data, body, body.email);
  // The address field is an object that holds the street address and the city separately.
  const { address = '', city = '' } = body.address ?? {};
  // Language rows get ids derived from the account: account 12 with two languages gets 1200 and
  // 1201. The interpreter id is a series of its own, one above the highest so far, in which people
  // without `translator_data` count as 0.
  const person = createInterpreter(
    {
      ...account,
      gender: body.gender?.id ?? '',
      city,
      languages: body.languages.map((each: { id: number; name: string }, index: number) => ({
        id: account.id * 100 + index,
        language_id: each.id,
        name: each.name,
        level: { code: 'non-certified' },
      })),
      training_records: [],
    },
    {
      id: Math.max(...data.people.map((each) => each.translator_data?.id ?? 0)) + 1,
      address,
      city,
    },
  );
  data.people.push(person);
}

/**
 * Two services: job applications at a partner, and the agency's own recruitment of interpreters.
 */
export function addApplicationRoutes(api: Api) {
  const open = { access: 'public' } as const;

  api.on('GET', '/jobs/api/candidate-fields', { ...open, filter: ['key'] }, () => ({
    data: { candidate_fields: fields },
  }));

  // Both steps run the same checks, but only `submit` stores the application. Validating an
  // address repeatedly thus doesn't make it count as taken.
  for (const step of ['validate', 'submit']) {
    api.on(
      'POST',
      `/jobs/api/${step}-application`,
      { ...open, body: application },
      ({ data, body }) => {
        // `data.forms` can hold other kinds of forms too, so the kind is checked before the body
        // is read as an application.
        const taken = data.forms.some(
          (form) =>
            form.kind === 'job application' &&
            (form.body as { email: string }).email === body.email,
        );
        if (!body.email || taken) {
          const message = taken
            ? 'The email has already been taken.'
            : 'The email field is required.';
          throw new HttpError(422, message, {
            message: 'The given data was invalid.',
            errors: { email: [message] },
          });
        }
        if (step === 'submit') data.forms.push({ kind: 'job application', body });
        return { message: 'OK' };
      },
    );
  }

  // Ids follow the position in the list, starting at 1: `languages` at index 4 gets id 5 and is
  // the last required field, `mobile` gets id 6 and is optional.
  api.on(
    'GET',
    '/recruitment/candidate-fields',
    { ...open, append: ['field'], filter: ['show_in_application_form'] },
    () => ({
      data: {
        candidate_fields: interpreterFields.map((field, index) => ({
          id: index + 1,
          is_required: index < REQUIRED,
          field: { is_for_interpreter: true, ...field },
        })),
      },
    }),
  );
  api.on(
    'POST',
    '/recruitment/candidates',
    {
      ...open,
      body: interpreterFields.map(({ key }) => key),
      required: interpreterFields.slice(0, REQUIRED).map(({ key }) => key),
    },
    ({ data, body }) => {
      registerInterpreter(data, body);
      return ok({});
    },
  );
}
