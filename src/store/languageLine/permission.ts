/*
 * Asks the device for permission to place calls, with translated texts in the prompt, and stores
 * the answer as `callPermission`. A request that fails counts as a refusal, so nothing is thrown.
 */
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { askSipPermission } from '@/platform/sip';
import { actions } from './actions';

/** Asks whether the app may call, and keeps the answer. */
export const askCallPermission = async () => {
  const isGranted = await askSipPermission(Config.SIP_SOCKET_PATH, {
    title: get('APP_PERMISSION'),
    message: get('ACCESS_READ_PHONE_STATE'),
    buttonNeutral: get('ASK_ME_LATER'),
    buttonNegative: get('CANCEL'),
    buttonPositive: get('OK'),
  }).catch(() => false);
  AppStore.dispatch(actions.setCallPermission(isGranted));
};
