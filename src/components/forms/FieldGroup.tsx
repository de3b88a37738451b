import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Text } from '../basics/Text';
import { FieldAnchor, type FieldAnchorProps } from './FieldAnchor';

export const FieldGroup = ({
  title,
  children,
  ...anchor
}: FieldAnchorProps & { title?: string }) => (
  <FieldAnchor {...anchor}>
    <View style={styles.group}>
      {!!title && (
        <Text tag="h3" role="heading" style={styles.title}>
          {title}
        </Text>
      )}
      {children}
    </View>
  </FieldAnchor>
);

/** Removes the group's horizontal padding around a `Row`, which has its own. */
export const FullWidth = ({ children }: { children: ReactNode }) => (
  <View style={styles.fullWidth}>{children}</View>
);

export const GROUP_PADDING = 20;

const styles = StyleSheet.create({
  group: {
    gap: 14,
    paddingHorizontal: GROUP_PADDING,
    paddingVertical: 18,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  fullWidth: { marginHorizontal: -GROUP_PADDING },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
