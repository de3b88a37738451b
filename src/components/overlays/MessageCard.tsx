import { useRef, type ReactNode } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type ColorValue,
  type HostInstance,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { color, theme } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { useIsInFront } from '../basics/inFront';
import { Text, type TextProps } from '../basics/Text';
import { useFocusTrap, useLabelFromHeading } from './focus';
import { useBackKey, useEscapeKey } from './keys';

type Props = {
  icon: string;
  /** A colour of the theme. */
  iconColor?: string;
  iconSize?: number;
  children?: ReactNode;
};

/** A card with a message or a question. Its buttons are the last children. */
export function MessageCard({ icon, iconColor = 'warning', iconSize = 50, children }: Props) {
  const dismiss = useDismiss();
  return (
    <DialogCard onLeave={() => dismiss()} style={styles.centred}>
      <Icon name={icon} size={moderateScale(iconSize)} color={color(iconColor)} />
      {children}
    </DialogCard>
  );
}

type DialogCardProps = Pick<LightBoxModalProps, 'isHidden' | 'children'> & {
  /** Called for the back key and Escape. Without it, only the buttons of the card close it. */
  onLeave?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A card over the dimmed screen. */
export function DialogCard({ onLeave, isHidden, style, children }: DialogCardProps) {
  useBackKey(() => onLeave?.());
  return (
    <LightBoxModal onEscape={onLeave} isHidden={isHidden}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <View style={[styles.card, style]}>{children}</View>
      </ScrollView>
    </LightBoxModal>
  );
}

/**
 * Returns a function that closes the scene and then runs an action. It ignores further presses
 * while the scene fades out.
 */
export const useDismiss = () => {
  const isInFront = useIsInFront();
  return (act?: () => void) => {
    if (!isInFront()) return;
    Router.pop();
    act?.();
  };
};

export const CardTitle = (props: TextProps) => (
  <Text tag="h3" role="heading" {...props} style={[styles.title, props.style]} />
);

export const CardText = (props: TextProps) => (
  <Text {...props} style={[styles.text, props.style]} />
);

export const CardButtons = ({ children }: { children: ReactNode }) => (
  <View style={styles.buttons}>{children}</View>
);

type LightBoxModalProps = {
  children?: ReactNode;
  /** The colour that covers the screen below. */
  backgroundColor?: ColorValue;
  /**
   * Called for the Escape key on web. For the back key, use a `SceneFrame` or `useBackKey` inside.
   */
  onEscape?: () => void;
  /** Hides the modal while another one covers it, so that the screen isn't dimmed twice. */
  isHidden?: boolean;
};

/** Dims the screen below its content. */
export function LightBoxModal({
  children,
  backgroundColor = 'rgba(0, 0, 0, 0.6)',
  onEscape,
  isHidden,
}: LightBoxModalProps) {
  const layer = useRef<HostInstance>(null);
  useEscapeKey(onEscape, { leavesBack: true });
  useFocusTrap(layer);
  useLabelFromHeading(layer);
  return (
    <View
      ref={layer}
      tabIndex={-1}
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      style={[styles.outer, isHidden && styles.hidden]}
    >
      <View style={[styles.inner, { backgroundColor }]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 24 },
  card: {
    width: '80%',
    maxWidth: 420,
    padding: 20,
    gap: 12,
    borderRadius: 14,
    backgroundColor: theme.colors.white,
  },
  centred: { alignItems: 'center' },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold, textAlign: 'center' },
  text: { color: theme.colors.darkGray, textAlign: 'center' },
  buttons: { width: '100%', marginTop: 8 },
  outer: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(52,52,52,0.5)',
    zIndex: 100000,
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  hidden: { opacity: 0 },
  inner: { width: '100%', height: '100%' },
});
