import type { Action } from '@/core/appStore';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { busy } from '../kit/busy';
import { quiet } from '../kit/endings';
import { fetchOwn } from '../kit/fetchOwn';
import { defineModule, once, type Mutations } from '../kit';
import { showOutcome } from '../kit/outcomes';
import { set } from '../kit/shapes';
import { ContactService, type Inquiry } from './service';

const state = { loading: false, isSuccess: false, isWarning: false, isFail: false, message: '' };

const actions = {
  send: (payload: Inquiry, done?: () => void): Action => ({
    type: 'CONTACTS_SEND_INQUIRY',
    payload,
    cb: done,
  }),
};

const mutations: Mutations<typeof state> = {
  CONTACTS_SET_LOADING: set('loading'),
  CONTACTS_SET_IS_SUCCESS: set('isSuccess'),
  CONTACTS_SET_MESSAGE: (contacts, { message }) => {
    contacts.message = message;
  },
};

const sagas = once(
  quiet({
    *CONTACTS_SEND_INQUIRY({ payload: inquiry, cb: done }) {
      try {
        yield* busy('CONTACTS_SET_LOADING', fetchOwn(ContactService.send, inquiry));
      } catch (failure) {
        if (failure !== SESSION_ENDED) showOutcome('warning', get('SOMETHING_WENT_WRONG'));
        return;
      }
      if (typeof done === 'function') done();
      showOutcome('success', get('MESSAGE_SENT'));
    },
  }),
);

export const module = defineModule({ name: 'contacts', state, actions, mutations, sagas });
