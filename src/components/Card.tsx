import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

export const Card = memo(function Card({ children }: { children?: ReactNode }) {
  return <View style={styles.card}>{children}</View>;
});

const styles = StyleSheet.create({
  card: {
    margin: moderateScale(10),
    marginBottom: 0,
    borderWidth: 0.5,
    borderColor: theme.borderColors.medium,
    backgroundColor: '#fff',
  },
});
