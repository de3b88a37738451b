import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { BottomSheet, type BottomSheetHandle } from './BottomSheet';
import { useWindowInsets } from './WindowInsets';

export type SlidingUpPanelHandle = { onClose: () => void };

type SlidingUpPanelProps = {
  label: string;
  visible?: boolean;
  /**
   * Set any height to let the panel slide up to `top`: the number has no effect. Without a height,
   * the panel fills the screen at once.
   */
  height?: number;
  top?: number;
  closeTitle?: string;
  /** Called after the user has closed the panel. */
  onClose?: () => void;
  onRef?: (panel: SlidingUpPanelHandle) => void;
  children?: ReactNode;
};

/**
 * The time from closing the panel to the call of `onClose`, in ms. Longer than the closing
 * animation.
 */
const CLOSED_AFTER_MS = 500;

/** A bottom sheet controlled by the `visible` prop, with a row that closes it. */
export function SlidingUpPanel({
  label,
  visible = false,
  height,
  top = 0,
  closeTitle = get('CLOSE'),
  onClose,
  onRef,
  children,
}: SlidingUpPanelProps) {
  const screen = useWindowDimensions();
  const { bottom: bottomInset } = useWindowInsets();
  const sheet = useRef<BottomSheetHandle>(null);
  const closeTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (!visible) return;
    const own = sheet.current;
    own?.open();
    return () => {
      clearTimeout(closeTimer.current);
      own?.close();
    };
  }, [visible]);

  const report = () => {
    clearTimeout(closeTimer.current);
    closeTimer.current = setTimeout(() => onClose?.(), CLOSED_AFTER_MS);
  };
  const close = () => {
    sheet.current?.close();
    report();
  };
  useExposeHandle(onRef, { onClose: close });

  return (
    <BottomSheet
      ref={sheet}
      label={label}
      height={screen.height - bottomInset - (height ? top : 0)}
      openDuration={height ? undefined : 0}
      hasCloseButton
      onLeave={report}
      header={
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
      }
    >
      <View style={styles.content}>{children}</View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  closeRow: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: moderateScale(5) },
  closeTitle: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  content: { flex: 1 },
});
