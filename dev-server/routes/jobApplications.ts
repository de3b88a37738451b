import { EMAIL_TAKEN } from '../accounts.ts';
import type { Api } from '../api.ts';
import type { Data } from '../data.ts';
import { HttpError } from '../errors.ts';

const industries = { 1: 'Vård', 2: 'Lager', 3: 'Event' };

const formFields = [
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

const APPLICATION_FIELDS = [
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

function ensureValidEmail(data: Data, email?: string) {
  const isTaken = data.forms.some(
    ({ kind, body }) => kind === 'job application' && (body as { email: string }).email === email,
  );
  if (email && !isTaken) return;
  const message = email ? EMAIL_TAKEN : 'The email field is required.';
  throw new HttpError(422, message, {
    message: 'The given data was invalid.',
    errors: { email: [message] },
  });
}

/** The server of another company, to which users send job applications. */
export function addJobApplicationRoutes(api: Api) {
  const application = { access: 'public', body: APPLICATION_FIELDS } as const;

  api.on('GET', '/jobs/api/candidate-fields', { access: 'public', filter: ['key'] }, () => ({
    data: { candidate_fields: formFields },
  }));
  api.on('POST', '/jobs/api/validate-application', application, ({ data, body }) => {
    ensureValidEmail(data, body.email);
    return { message: 'OK' };
  });
  api.on('POST', '/jobs/api/submit-application', application, ({ data, body }) => {
    ensureValidEmail(data, body.email);
    data.forms.push({ kind: 'job application', body });
    return { message: 'OK' };
  });
}
