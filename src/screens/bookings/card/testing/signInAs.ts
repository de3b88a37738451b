/*
 * Puts a user with a fixed id into the app's shared store, as a customer or an interpreter, by
 * dispatching plain actions instead of logging in.
 */
import { Config } from '@/core/config';
import { store } from '@/store';

export const ME = 7;

export const signInAs = (role: 'customer' | 'interpreter') => {
  const { CUSTOMER_ROLE_ID, TRANSLATOR_ROLE_ID } = Config;
  const userType = Number(role === 'customer' ? CUSTOMER_ROLE_ID : TRANSLATOR_ROLE_ID);
  store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: ME } as never });
  store.dispatch({ type: 'USER_SET_USER_TYPE', userType });
};
