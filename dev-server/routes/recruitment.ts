/*
 * Offers the application form for interpreters and turns a submitted application into a person in
 * `data.people`. One list of form fields drives both routes: the GET route presents it as
 * candidate fields, and the POST route derives from it which body keys it accepts and which it
 * requires. A new field therefore reaches the form and the check by itself, while
 * `registerInterpreter` picks out by hand what it puts into the interpreter's details.
 */
import { createAccount, ensureFreeEmail, ensurePasswordsMatch } from '../accounts.ts';
import { type Api, ok } from '../api.ts';
import type { Data } from '../data.ts';
import { createInterpreter } from '../seed/people.ts';
import { languages } from '../seed/reference.ts';

/**
 * The order counts: the GET route numbers the fields by position, so a field inserted in the
 * middle shifts the ids of those after it.
 */
const formFields = [
  { key: 'name', label: 'Namn', type: 'text', isRequired: true },
  { key: 'email', label: 'E-post', hint: 'Med den loggar du in.', type: 'email', isRequired: true },
  { key: 'password', label: 'Lösenord', type: 'password', isRequired: true },
  {
    key: 'password_confirmation',
    label: 'Bekräfta lösenordet',
    type: 'password',
    isRequired: true,
  },
  {
    key: 'languages',
    label: 'Språk',
    type: 'languages',
    choices: languages.map(({ id, name }) => ({ id, name })),
    isRequired: true,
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

/** Simplified: a real server waits until staff have approved the application. */
function registerInterpreter(data: Data, body: Record<string, any>) {
  // Both checks precede the creation of the account, so a refused application adds no person.
  ensureFreeEmail(data, body.email);
  ensurePasswordsMatch(body);
  const account = createAccount(data, body, body.email);
  const { address = '', city = '' } = body.address ?? {};
  // Each language gets an id built from the account's: for account 12, the first two are 1200 and
  // 1201. That keeps them apart between accounts for up to 100 languages each. The second
  // argument's id is one above the highest so far, with people who aren't interpreters counting as
  // 0.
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

export function addRecruitmentRoutes(api: Api) {
  // `isRequired` moves out of the field to its wrapper, as false if absent. The sixth entry,
  // `mobile`, thus gets id 6 and `is_required: false`.
  api.on(
    'GET',
    '/recruitment/candidate-fields',
    { access: 'public', append: ['field'], filter: ['show_in_application_form'] },
    () => ({
      data: {
        candidate_fields: formFields.map(({ isRequired = false, ...field }, index) => ({
          id: index + 1,
          is_required: isRequired,
          field: { is_for_interpreter: true, ...field },
        })),
      },
    }),
  );
  api.on(
    'POST',
    '/recruitment/candidates',
    {
      access: 'public',
      body: formFields.map(({ key }) => key),
      required: formFields.filter(({ isRequired }) => isRequired).map(({ key }) => key),
    },
    ({ data, body }) => {
      registerInterpreter(data, body);
      return ok({});
    },
  );
}
