import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea, type PressAreaProps } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = Omit<PressAreaProps, 'style' | 'children'> & {
  label: string;
  customTagStyle?: StyleProp<ViewStyle>;
  iconStyle?: StyleProp<TextStyle>;
  iconSize?: number;
};

export const TagChip = ({
  label,
  customTagStyle,
  iconStyle,
  iconSize = moderateScale(18),
  ...others
}: Props) => (
  <PressArea
    removesEntry
    accessibilityLabel={`${label}, ${get('DELETE')}`}
    hitSlop={9}
    {...others}
    style={[TagInputStyles.tags, customTagStyle]}
  >
    <View style={styles.line}>
      <Text style={TagInputStyles.emailText}>{`${label} `}</Text>
      <Icon
        name="ios-close-circle"
        size={iconSize}
        style={[TagInputStyles.emailCloseIcon, iconStyle]}
      />
    </View>
  </PressArea>
);

const { colors, fonts, textColor } = theme;

export const TagInputStyles = StyleSheet.create({
  container: { width: '100%', minHeight: 60, justifyContent: 'center' },
  emailContainerStyle: {
    padding: moderateScale(5),
    borderWidth: 1,
    borderColor: colors.gray,
    marginBottom: 15,
  },
  invalidEmailText: { fontFamily: fonts.regular, color: 'red' },
  tagContainer: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 5 },
  // Long values wrap, so that the remove icon stays visible.
  tag: { maxWidth: '100%' },
  input: {
    flex: 1,
    minWidth: 120,
    minHeight: 44,
    color: textColor.dark,
    fontFamily: fonts.regular,
    // Hide the focus ring: the control around the input has one.
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  list: {},
  tags: {
    paddingHorizontal: moderateScale(5),
    paddingVertical: moderateScale(2),
    borderWidth: 1,
    borderColor: colors.gray,
    borderRadius: 4,
    marginTop: 4,
    justifyContent: 'center',
  },
  emailText: { fontFamily: fonts.regular, color: colors.dusky, flexShrink: 1 },
  emailCloseIcon: { color: textColor.dark },
  selectedEmailContainer: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: moderateScale(5),
    marginRight: moderateScale(5),
    borderRadius: moderateScale(3),
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: '#dadada',
    backgroundColor: '#fafafa',
  },
  rememberedEmailsContainer: {
    width: '100%',
    minHeight: 44,
    justifyContent: 'center',
    padding: moderateScale(5),
    backgroundColor: colors.light,
  },
});

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
});
