import { memo, use, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { Animated, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useReducedMotion } from '@/platform/motion';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { Icon } from './Icon';
import { Overlay } from './Overlay';
import { PressArea } from './PressArea';
import { Text } from './Text';
import { useGlide } from './useGlide';
import { useOnRef } from './useOnRef';

export type SlidingUpPanelHandle = { onClose: () => void };

type Props = {
  visible?: boolean;
  /** Without it the panel fills the screen and doesn't slide. */
  height?: number;
  /** Where the panel's upper edge comes to rest. */
  top?: number;
  closeTitle?: string;
  /** Called when the panel has closed itself. */
  onClose?: () => void;
  onRef?: (panel: SlidingUpPanelHandle) => void;
  children?: ReactNode;
};

const FADE = 300;

/** The panel swings a little above its place, and must not show its lower edge then. */
const SWING = 24;

export const SlidingUpPanel = memo(function SlidingUpPanel({
  visible = false,
  height,
  top = 0,
  closeTitle = get('CLOSE'),
  onClose,
  onRef,
  children,
}: Props) {
  const screen = useWindowDimensions();
  const [offset] = useState(() => new Animated.Value(screen.height));
  const [dimming] = useState(() => new Animated.Value(0));
  const isUp = useRef(false);
  /** Its rising, or its word that it has closed: whichever comes next. */
  const nextStep = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isStill = useReducedMotion();
  const glide = useGlide();

  const slide = useEffectEvent(() => {
    isUp.current = true;
    if (isStill) offset.setValue(top);
    else
      Animated.spring(offset, {
        toValue: top,
        bounciness: 4,
        useNativeDriver: platform !== 'web',
      }).start();
  });
  const fadeIn = useEffectEvent(() => glide(dimming, 1, { duration: FADE }));
  const drop = useEffectEvent(() => {
    isUp.current = false;
    offset.setValue(screen.height);
    dimming.setValue(0);
  });

  useEffect(() => {
    if (!visible) return;
    fadeIn();
    nextStep.current = setTimeout(slide, FADE);
    return () => {
      clearTimeout(nextStep.current);
      drop();
    };
  }, [visible]);

  // The phone was turned: the owner has worked out another place.
  useEffect(() => {
    if (isUp.current) slide();
  }, [top, screen.width, screen.height]);

  const close = () => {
    isUp.current = false;
    offset.setValue(screen.height);
    glide(dimming, 0, { duration: FADE, delay: 100 });
    clearTimeout(nextStep.current);
    nextStep.current = setTimeout(() => onClose?.(), 500);
  };
  useOnRef(onRef, { onClose: close });

  const rim = use(SafeAreaInsetsContext)?.top ?? 0;
  return (
    <Overlay visible={visible} onEscape={close} onBack={close}>
      {visible && top < rim && <StatusBar barStyle="dark-content" />}
      <Animated.View style={[styles.dimming, { opacity: dimming }]}>
        <Animated.View
          style={[
            styles.panel,
            height
              ? {
                  height: height + SWING,
                  paddingTop: Math.max(0, rim - top),
                  paddingBottom: SWING,
                  transform: [{ translateY: offset }],
                }
              : [styles.full, { paddingTop: rim }],
          ]}
        >
          <PressArea
            accessibilityLabel={closeTitle || get('CLOSE')}
            onPress={close}
            style={styles.closeRow}
          >
            <Icon name="ios-close" size={45} color={theme.colors.gray} />
            {!!closeTitle && (
              <Text fontSize={moderateScale(14)} style={styles.closeTitle}>
                {closeTitle}
              </Text>
            )}
          </PressArea>
          <View style={styles.content}>{children}</View>
        </Animated.View>
      </Animated.View>
    </Overlay>
  );
});

const styles = StyleSheet.create({
  dimming: { flex: 1, alignItems: 'center', backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  panel: { width: '100%', maxWidth: 600, backgroundColor: theme.colors.white },
  full: { flex: 1 },
  closeRow: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: moderateScale(5) },
  closeTitle: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  content: { flex: 1 },
});
