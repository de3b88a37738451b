import { StyleSheet, View, type ColorValue } from 'react-native';
import { Icon, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

export type NoticeProps = {
  icon?: string;
  text: string;
  isBold?: boolean;
  color?: ColorValue;
  background?: ColorValue;
};

export const Notice = ({
  icon = 'information-circle',
  text,
  isBold,
  color = theme.colors.dusky,
  background,
}: NoticeProps) => (
  <View style={[styles.notice, { backgroundColor: background }]}>
    <Icon name={icon} size={moderateScale(18)} color={color} />
    <Text style={[styles.text, isBold && styles.bold, { color }]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingVertical: 9,
    paddingHorizontal: 14,
    gap: 8,
  },
  text: { flex: 1, fontFamily: theme.fonts.medium },
  bold: { fontFamily: theme.fonts.bold },
});
