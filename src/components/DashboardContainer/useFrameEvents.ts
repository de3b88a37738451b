import { useEffect, useEffectEvent, useRef } from 'react';
import { useWindowDimensions } from 'react-native';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { onBackKey } from '@/platform/backKey';
import { blogs } from '@/store/blogs';
import { user } from '@/store/user';
import { useIsInFront } from '../useIsInFront';

/** The device's back key does what the back button does, and never closes the app. */
export const useBackKey = (onBack: () => void) => {
  const isInFront = useIsInFront();
  const onKey = useEffectEvent(() => {
    if (!isInFront()) return false;
    onBack();
    return true;
  });
  useEffect(() => onBackKey(() => onKey()), []);
};

/** Tells the scene that the device was turned, since its bars may be of another size now. */
export const useTurnedDevice = () => {
  const { width, height } = useWindowDimensions();
  const isInFront = useIsInFront();
  const isWide = width > height;
  const wasWide = useRef(isWide);
  const onTurn = useEffectEvent(() => {
    if (isInFront()) Router.refresh({ hideNavBar: true });
  });
  useEffect(() => {
    if (isWide !== wasWide.current) onTurn();
    wasWide.current = isWide;
  }, [isWide]);
};

/** What every screen asks for when it is first shown. */
export const useFirstLoads = (hideUrgentInfoBox: boolean) => {
  const getUrgentInfo = useEffectEvent(() => {
    if (!hideUrgentInfoBox && !hasFields(AppStore.getState().blogs.urgentInfo))
      AppStore.dispatch(blogs.actions.getUrgentInfo());
  });
  useEffect(() => {
    CrashReporter.logScreen();
    AppStore.dispatch(user.actions.getVerbiages());
    // Goes on when the screen is left: the next one shows what it brings.
    setTimeout(() => getUrgentInfo(), 1000);
  }, []);
};
