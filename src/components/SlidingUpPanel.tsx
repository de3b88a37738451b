import { memo, useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { BottomSheet, type BottomSheetHandle } from './BottomSheet';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { Text } from './Text';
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

/** When the panel is out of sight, whatever closed it. */
const GONE = 500;

/** A bottom sheet that its owner shows and hides, with a row that closes it. */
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
  const sheet = useRef<BottomSheetHandle>(null);
  const going = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (!visible) return;
    const own = sheet.current;
    own?.open();
    return () => {
      clearTimeout(going.current);
      own?.close();
    };
  }, [visible]);

  const report = () => {
    clearTimeout(going.current);
    going.current = setTimeout(() => onClose?.(), GONE);
  };
  const close = () => {
    sheet.current?.close();
    report();
  };
  useOnRef(onRef, { onClose: close });

  return (
    <BottomSheet
      ref={sheet}
      height={screen.height - (height ? top : 0)}
      openDuration={height ? undefined : 0}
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
});

const styles = StyleSheet.create({
  closeRow: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: moderateScale(5) },
  closeTitle: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  content: { flex: 1 },
});
