import { useEffect } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { askSipPermission } from '@/platform/sip';
import { module } from '@/store/languageLine';

const ask = async () => {
  const isGranted = await askSipPermission(Config.SIP_SOCKET_PATH, {
    title: get('APP_PERMISSION'),
    message: get('ACCESS_READ_PHONE_STATE'),
    buttonNeutral: get('ASK_ME_LATER'),
    buttonNegative: get('CANCEL'),
    buttonPositive: get('OK'),
  }).catch(() => false);
  AppStore.dispatch(module.actions.setCallPermission(isGranted));
};

/** Every frame of the app draws the overlay, but each time it opens the user is asked only once. */
let isAsked = false;

export const useCallPermission = (isOpen: boolean) => {
  useEffect(() => {
    if (isOpen && !isAsked) void ask();
    isAsked = isOpen;
  }, [isOpen]);
};
