import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { color } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { useBackKey } from './DashboardContainer/useFrameEvents';
import { Icon } from './Icon';
import { LightBoxModal } from './LightBoxModal';
import { Text, type TextProps } from './Text';
import { useIsInFront } from './useIsInFront';

type Props = {
  icon: string;
  /** A colour of the theme. */
  iconColor?: string;
  iconSize?: number;
  children?: ReactNode;
};

/** A card over the dimmed screen, for a scene that tells something or asks. Its buttons come last in it. */
export function MessageCard({ icon, iconColor = 'warning', iconSize = 50, children }: Props) {
  const answer = useAnswer();
  const leave = () => answer();
  useBackKey(leave);
  return (
    <LightBoxModal onEscape={leave}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <Icon name={icon} size={moderateScale(iconSize)} color={color(iconColor)} />
          {children}
        </View>
      </ScrollView>
    </LightBoxModal>
  );
}

/** Closes the scene, then acts: once, since on phones it can still be pressed while it fades. */
export const useAnswer = () => {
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
    alignItems: 'center',
    padding: 20,
    gap: 12,
    borderRadius: 12,
    backgroundColor: theme.colors.white,
  },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold, textAlign: 'center' },
  text: { color: theme.colors.darkGray, textAlign: 'center' },
  buttons: { width: '100%', marginTop: 8 },
});
