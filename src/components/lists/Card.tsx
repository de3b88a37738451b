import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { borderColor, theme } from '@/core/theme';
import { Text } from '../basics/Text';

export function Card({ children }: { children?: ReactNode }) {
  return <View style={styles.card}>{children}</View>;
}

type Props = {
  children?: ReactNode;
  header?: boolean;
  footer?: boolean;
  /** The name of the border colour in `theme.borderColors`. */
  separator?: string;
  noPadding?: boolean;
  /** A style for the container. The other props override it. */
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

type FactProps = {
  label: string;
  /** The value as screen readers should read it, if that differs from the text. */
  spoken?: string;
  /** The colour of the value. */
  color?: string;
  children?: ReactNode;
};

/** A labelled value, such as "Language: Arabic". */
export const Fact = ({ label, spoken, color = theme.colors.dusky, children }: FactProps) => (
  <Text accessibilityLabel={spoken && `${label}${spoken}`} style={styles.label}>
    {`${label}: `}
    <Text style={[styles.value, { color }]}>{children}</Text>
  </Text>
);

const styles = StyleSheet.create({
  label: { color: theme.textColor.dark },
  value: { fontFamily: theme.fonts.medium },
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
