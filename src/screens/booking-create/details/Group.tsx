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

const styles = StyleSheet.create({
  group: {
    gap: 14,
    paddingHorizontal: 20,
    paddingVertical: 18,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
