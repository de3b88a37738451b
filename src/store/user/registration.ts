import { AppStore } from '@/core/appStore';
import isEqual from 'fast-deep-equal';
import { call } from '@redux-saga/core/effects';
import { hasFields } from '@/core/hasFields';
import { apiUrl, authHeaders } from '@/core/http/api';
import { client } from '@/core/http/client';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import {
  authorised,
  bodyOf,
  closeForm,
  withSpinner,
  WRITE_ONLY,
  reconcile,
  parsed,
  put,
  ignoreErrors,
  recordsIn,
  showMessageDelayed,
  showSuccess,
} from '../kit';
import { requestAppToken } from '../session/tokens';
import type { Id, PartnerField } from './records';

export type CustomerType = { id: number; name: string; enabled: boolean };

const enabledTypes = async (): Promise<CustomerType[]> => {
  const { data } = await client.get(apiUrl(`${ApiEndpoints.publicCustomerTypes}/?all=1`));
  return recordsIn<CustomerType>(data.data?.customer_types, 'name').filter(
    ({ enabled }) => enabled === true,
  );
};

/** The types of organisations that customers belong to. */
export const CustomerTypeService = {
  getAll: parsed(async (): Promise<CustomerType[]> => {
    try {
      const { data } = await authorised.get(`${ApiEndpoints.customerTypes}?all=true`);
      return recordsIn<CustomerType>(data?.customer_types, 'name');
    } catch (failure) {
      // New users, who aren't signed in yet, only get the public types.
      if (hasFields(await AccountStore.getUserDetails())) throw failure;
      return enabledTypes();
    }
  }),

  public: parsed(enabledTypes),
};

type Fields = Record<string, unknown>;
type Named = { id: number; name: string };

const readPublic = async (path: string) => (await client.get(apiUrl(path))).data.data;

/** The server's error messages, which come as a list or by field. */
const errorsIn = (failure: any): string[] =>
  Object.values<any>(failure?.response?.data?.items?.errors ?? {}).flat();

/** Requests to register a new customer. Only `register` must send the app's access token. */
export const registration = {
  sendVerificationEmail: parsed((request: { email: string; error: false }) =>
    bodyOf(client.post(apiUrl(ApiEndpoints.verify), request)),
  ),

  verifyToken: parsed(
    async (token: string): Promise<{ email?: string; municipality_ids?: Named[] | string }> =>
      (await readPublic(`${ApiEndpoints.verify}/${pathSegment(token)}`)).verify_customer,
  ),

  getCompanies: parsed(async (municipalityId: Id): Promise<Named[]> => {
    const query = `municipality_id=${encodeURIComponent(municipalityId)}`;
    const data = await readPublic(`${ApiEndpoints.publicCompanies}?${query}`);
    return recordsIn<Named>(data?.companies, 'name');
  }),

  getDepartments: parsed(async (companyId: Id): Promise<Named[]> => {
    const query = `company_id=${encodeURIComponent(companyId)}`;
    const data = await readPublic(`${ApiEndpoints.publicDepartments}?${query}`);
    return recordsIn<Named>(data?.departments, 'name');
  }),

  createCustomer: parsed((customer: Fields) =>
    bodyOf(client.post(apiUrl(ApiEndpoints.publicCreateCustomer), customer)),
  ),

  /** Registers a customer who pays by invoice. Validation errors come as lines of text. */
  async register(customer: Fields) {
    try {
      const headers = await authHeaders(await requestAppToken());
      return await bodyOf(HttpClient.post(ApiEndpoints.customerRegister, customer, { headers }));
    } catch (failure) {
      const { message, ...error } = parsedError(failure);
      // A 401 is about the app's own token. It doesn't mean that a session has expired.
      const text = error.status === 401 ? get('SOMETHING_WENT_WRONG') : message;
      throw { ...error, message: errorsIn(failure).join('\n') || text };
    }
  },
};

type Verbiages = Record<string, Record<string, string>>;

/** Requests for data that several screens need. Each returns the whole response body. */
export const referenceLists = {
  getMunicipalities: (): Promise<{ data?: { municipalities?: Named[] } }> =>
    authorised.get(`${ApiEndpoints.municipalities}?all=true`),

  getTrainings: async (): Promise<{ data: { trainings?: Named[] } }> => {
    const query = 'all=true&fields[trainings]=id,name&sort=name&filter[enabled]=1';
    return authorised.get(`${ApiEndpoints.trainings}?${query}`);
  },

  /** The texts of notifications. The response has all languages. */
  async getVerbiages(_language = 'en'): Promise<Verbiages> {
    const texts = await bodyOf(client.get(ApiEndpoints.verbiage));
    if (!hasFields(texts)) throw new SyntaxError('The response has no texts');
    return texts;
  },
};

export function* loadCustomerTypes() {
  const payload: CustomerType[] = yield call(CustomerTypeService.getAll);
  yield put({ type: 'USER_SET_CUSTOMER_TYPES', payload });
}

const listSagas = ignoreErrors({
  *USER_GET_CUSTOMER_TYPES() {
    yield* withSpinner('USER_SET_LOADING', loadCustomerTypes());
  },

  *USER_GET_TRAININGS() {
    const { data } = yield call(referenceLists.getTrainings);
    yield put({ type: 'USER_SET_TRAININGS', payload: data });
  },

  *GET_VERBIAGES({ payload: language }) {
    const payload = yield call(referenceLists.getVerbiages, language);
    const { verbiages } = AppStore.getState().user;
    // Every screen loads these texts. Keep the old object if they are unchanged: a new one
    // re-renders all notifications.
    if (!isEqual(payload, verbiages)) yield put({ type: 'SET_VERBIAGES', payload });
  },

  *USER_GET_MUNICIPALITIES() {
    const { data } = yield call(referenceLists.getMunicipalities);
    const payload = recordsIn(data?.municipalities);
    yield put({ type: 'USER_SET_MUNICIPALITIES', payload });
  },
});

type Application = Record<string, unknown>;

/** Applications for jobs at a partner company. Its server doesn't need the user's session. */
export const jobApplication = {
  getKalmeoFields: async (): Promise<{ data: { candidate_fields: PartnerField[] } }> => {
    const query = 'filter[key]=industries,services,availability';
    return (await client.get(`${ApiEndpoints.getKalmeoFields}?${query}`)).data;
  },
  validateKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.validateKalmeoApplication, application),
  submitKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.submitKalmeoApplication, application),
};

/** The partner's error about the email address: usually, that this person has already applied. */
const emailErrorIn = (failure: any): string | undefined =>
  failure.response?.data?.errors?.email?.[0];

/** Why an application failed, as a text for the user. */
export const applicationErrorText = (failure: unknown): string =>
  emailErrorIn(failure) ?? parsedError(failure).message;

const { validateKalmeoApplication, submitKalmeoApplication } = jobApplication;

function* apply(application: Application) {
  yield* reconcile({
    key: ['job application'],
    desired: { application },
    // The partner rejects a second application with the same email address. If it finds this one
    // valid, there are no earlier ones.
    async fetchExisting() {
      await validateKalmeoApplication(application);
      return [];
    },
    async fetchCurrent() {
      try {
        await validateKalmeoApplication(application);
        return undefined;
      } catch (failure) {
        if (emailErrorIn(failure)) return { application: WRITE_ONLY };
        throw failure;
      }
    },
    isFinal: true,
    send: () => bodyOf(submitKalmeoApplication(application)),
    describeConflict: ({ application: sent }) =>
      Object.values(sent ?? {})
        .filter((value) => typeof value === 'string')
        .join('\n'),
  });
}

const applicationSagas = ignoreErrors({
  *USER_GET_KALMEO_FIELDS() {
    const { data } = yield call(jobApplication.getKalmeoFields);
    yield put({
      type: 'USER_SET_KALMEO_FIELDS',
      payload: recordsIn<PartnerField>(data.candidate_fields),
    });
  },

  *USER_SUBMIT_KALMEO_FORM({ payload: application, formId }) {
    try {
      yield* withSpinner('USER_SET_LOADING', function* () {
        yield* apply(application);
        if (closeForm(formId)) Router.open('kalmeoSuccess');
        else showSuccess('APPLICATION_SUBMITTED');
      });
    } catch (failure) {
      showMessageDelayed('warning', applicationErrorText(failure));
    }
  },
});

export const registrationSagas = [...listSagas, ...applicationSagas];
