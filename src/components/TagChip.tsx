import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { TagInputStyles } from './AutocompleteTags/tagInputStyles';
import { Icon } from './Icon';
import { PressArea, type PressAreaProps } from './PressArea';
import { Text } from './Text';

type Props = Omit<PressAreaProps, 'style' | 'children'> & {
  label: string;
  customTagStyle?: StyleProp<ViewStyle>;
  iconStyle?: StyleProp<TextStyle>;
  iconSize?: number;
};

/** A chosen value that goes when it is pressed. */
export const TagChip = ({
  label,
  customTagStyle,
  iconStyle,
  iconSize = moderateScale(18),
  ...others
}: Props) => (
  <PressArea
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

const styles = StyleSheet.create({ line: { flexDirection: 'row', alignItems: 'center' } });
