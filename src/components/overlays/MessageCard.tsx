import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { color, theme } from '@/core/theme';
import { contrastEdge } from '../basics/contrast';
import { Icon } from '../basics/Icon';
import { useIsInFront } from '../basics/inFront';
import { Text, type TextProps } from '../basics/Text';
import { useBackKey } from './keys';
import { LightBoxModal, type LightBoxModalProps } from './LightBoxModal';

type Props = {
  icon: string;
  iconColor?: string;
  iconSize?: number;
  children?: ReactNode;
};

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

export function DialogCard({ onLeave, isHidden, style, children }: DialogCardProps) {
  useBackKey(() => onLeave?.());
  return (
    <LightBoxModal onEscape={onLeave} isHidden={isHidden}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <View {...contrastEdge} style={[styles.card, style]}>
          {children}
        </View>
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
});
