/*
 * Loads the choices for the application form of a partner company and submits the application.
 * Submitting runs through `apply`, which uses the partner's validation request to find out whether
 * an application has already arrived. The sagas then open the success screen or show a message.
 */
import { call } from '@redux-saga/core/effects';
import { client } from '@/core/http/client';
import { ApiEndpoints } from '@/core/http/endpoints';
import { parsedError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import {
  bodyOf,
  closeForm,
  ignoreErrors,
  put,
  reconcile,
  recordsIn,
  showMessageDelayed,
  showSuccess,
  withSpinner,
  WRITE_ONLY,
} from '../kit';
import type { PartnerField } from './records';

type Application = Record<string, unknown>;

/** Applications for jobs at a partner company, which has its own server. */
export const jobApplicationRequests = {
  getKalmeoFields: async (): Promise<{ data: { candidate_fields: PartnerField[] } }> => {
    const query = 'filter[key]=industries,services,availability';
    return (await client.get(`${ApiEndpoints.getKalmeoFields}?${query}`)).data;
  },
  validateKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.validateKalmeoApplication, application),
  submitKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.submitKalmeoApplication, application),
};

/**
 * The partner company's error about the email address, usually that this person has already
 * applied.
 */
const emailErrorIn = (failure: any): string | undefined =>
  failure.response?.data?.errors?.email?.[0];

/**
 * An error about the email address wins over the general message: with "Invalid" as the message
 * and "Taken" for the email, the user sees "Taken".
 */
export const applicationErrorText = (failure: unknown): string =>
  emailErrorIn(failure) ?? parsedError(failure).message;

const { validateKalmeoApplication, submitKalmeoApplication } = jobApplicationRequests;

function* apply(application: Application) {
  yield* reconcile({
    key: ['job application'],
    desired: { application },
    // Validate the application to find out whether an earlier attempt has arrived: the partner
    // company accepts only one application for each email address.
    async fetchExisting() {
      await validateKalmeoApplication(application);
      return [];
    },
    // There are three outcomes. A valid application has not arrived yet, so there is no current
    // state. An error about the email address means that one has arrived. Anything else, such as a
    // lost connection, says nothing about it and is thrown on.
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
    // Lists the text values of the sent application, one on each line; numbers, lists and nested
    // objects are left out.
    describeConflict: ({ application: sent }) =>
      Object.values(sent ?? {})
        .filter((value) => typeof value === 'string')
        .join('\n'),
  });
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_KALMEO_FIELDS: { payload: PartnerField[] };
    USER_SUBMIT_KALMEO_FORM: { payload: Application };
  }
}

export const jobApplicationSagas = ignoreErrors({
  *USER_GET_KALMEO_FIELDS() {
    const { data } = yield call(jobApplicationRequests.getKalmeoFields);
    yield put({
      type: 'USER_SET_KALMEO_FIELDS',
      payload: recordsIn<PartnerField>(data.candidate_fields),
    });
  },

  *USER_SUBMIT_KALMEO_FORM({ payload: application, formId }) {
    try {
      yield* withSpinner('USER_SET_LOADING', function* () {
        yield* apply(application);
        // The success screen replaces the form if that could be closed; otherwise a message is
        // enough.
        if (closeForm(formId)) Router.open('kalmeoSuccess');
        else showSuccess('APPLICATION_SUBMITTED');
      });
    } catch (failure) {
      // Handled here rather than by `ignoreErrors`, so that the user learns why the application
      // was not accepted.
      showMessageDelayed('warning', applicationErrorText(failure));
    }
  },
});
