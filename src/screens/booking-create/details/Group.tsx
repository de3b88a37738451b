import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';
import type { DetailsForm } from './form';

type Props = {
  form: DetailsForm;
  /** The fields in it that may be missing. */
  holds?: string[];
  title?: string;
  children: ReactNode;
};

/** Fields that belong together. It remembers where it stands, for the page to go there. */
export const Group = ({ form, holds = [], title, children }: Props) => (
  <View
    onLayout={({ nativeEvent }) => {
      for (const field of holds) form.places.set(field, nativeEvent.layout.y);
    }}
    style={styles.group}
  >
    {!!title && (
      <Text tag="h3" role="heading" style={styles.title}>
        {title}
      </Text>
    )}
    {children}
  </View>
);

const SIDE = 20;

/** A row among them keeps the room at its sides that it has by itself. */
export const Wide = ({ children }: { children: ReactNode }) => (
  <View style={styles.wide}>{children}</View>
);

const styles = StyleSheet.create({
  group: {
    gap: 14,
    paddingHorizontal: SIDE,
    paddingVertical: 18,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  wide: { marginHorizontal: -SIDE },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
