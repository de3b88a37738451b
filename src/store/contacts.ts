import type { Action } from '@/core/appStore';
import { ApiEndpoints } from '@/core/http/endpoints';
import { get } from '@/i18n';
import {
  alertErrors,
  authorised,
  defineModule,
  fetchWithSpinner,
  parsed,
  set,
  showSuccess,
  type Reducers,
} from './kit';

type Inquiry = {
  name: string;
  email: string;
  subject: string;
  message: string;
  /** The e-mail address that the question is sent to. */
  recipients: string;
};

export const ContactService = {
  send: parsed(
    async (inquiry: Inquiry) => (await authorised.post(ApiEndpoints.contacts, inquiry)).data,
  ),
};

const state = { loading: false, isSuccess: false, isWarning: false, isFail: false, message: '' };

declare module '@/core/appStore' {
  interface RootState {
    contacts: typeof state;
  }
  interface ActionFields {
    CONTACTS_SEND_INQUIRY: { payload: Inquiry; cb?: () => void };
    CONTACTS_SET_LOADING: { payload: (typeof state)['loading'] };
    CONTACTS_SET_IS_SUCCESS: { payload: (typeof state)['isSuccess'] };
    CONTACTS_SET_MESSAGE: { message: string };
  }
}

const actions = {
  send: (payload: Inquiry, done?: () => void): Action<'CONTACTS_SEND_INQUIRY'> => ({
    type: 'CONTACTS_SEND_INQUIRY',
    payload,
    cb: done,
  }),
};

const reducers: Reducers<typeof state> = {
  CONTACTS_SET_LOADING: set('loading'),
  CONTACTS_SET_IS_SUCCESS: set('isSuccess'),
  CONTACTS_SET_MESSAGE: (contacts, { message }) => {
    contacts.message = message;
  },
};

const sagas = alertErrors(
  {
    *CONTACTS_SEND_INQUIRY({ payload: inquiry, cb: done }) {
      yield* fetchWithSpinner('CONTACTS_SET_LOADING', ContactService.send, inquiry);
      if (typeof done === 'function') done();
      showSuccess('MESSAGE_SENT', { wait: 0 });
    },
  },
  () => ({ label: get('SOMETHING_WENT_WRONG'), wait: 0 }),
);

export const contacts = defineModule({ name: 'contacts', state, actions, reducers, sagas });
