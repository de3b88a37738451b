import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { borderColor, theme } from '@/core/theme';

export function Card({ children }: { children?: ReactNode }) {
  return <View style={styles.card}>{children}</View>;
}

type Props = {
  children?: ReactNode;
  header?: boolean;
  footer?: boolean;
  separator?: string;
  noPadding?: boolean;
  /** `header`, `footer`, `separator` and `noPadding` override this style. */
  cardItemContainerStyle?: StyleProp<ViewStyle>;
};

export function CardItem({
  children,
  header,
  footer,
  separator,
  noPadding,
  cardItemContainerStyle,
}: Props) {
  return (
    <View
      style={[
        styles.section,
        cardItemContainerStyle,
        header && styles.header,
        footer && styles.footer,
        separator !== undefined && { borderColor: borderColor(separator) },
        noPadding && styles.noPadding,
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    margin: moderateScale(10),
    marginBottom: 0,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.borderColors.medium,
    backgroundColor: '#fff',
  },
  section: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    padding: moderateScale(5),
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: theme.borderColors.medium,
  },
  header: { padding: moderateScale(10), borderTopWidth: 1.5 },
  footer: { justifyContent: 'flex-end', alignItems: 'center', borderBottomWidth: 0 },
  noPadding: { padding: 0 },
});
