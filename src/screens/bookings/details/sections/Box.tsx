import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { cardStyles } from '../../card/cardStyles';

/** Holds the rows of one theme together. */
export const Box = ({ children }: { children: ReactNode }) => (
  <View style={[cardStyles.card, styles.room]}>{children}</View>
);

const styles = StyleSheet.create({ room: { paddingVertical: 6, paddingHorizontal: 6 } });
