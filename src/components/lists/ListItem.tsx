import type { ReactElement } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { PointerPressable } from '../basics/PointerPressable';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Render = () => ReactElement | null | undefined | false;

type Props = {
  title?: string;
  titleTag?: HeadingTag;
  subTitle?: string;
  renderTitleComponent?: Render;
  renderSubTitleComponent?: Render;
  renderLeftComponent?: Render;
  renderRightComponent?: Render;
  renderSeparatorComponent?: Render;
  onPress?: () => void;
  /** If true, only presses on the texts call `onPress`, not those on the rest of the row. */
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  role?: 'button' | 'checkbox' | 'radio' | 'switch';
  checked?: boolean;
  listItemContainerStyle?: StyleProp<ViewStyle>;
  listItemTitleStyle?: StyleProp<TextStyle>;
  listItemSubTitleStyle?: StyleProp<TextStyle>;
  rightComponentStyle?: StyleProp<ViewStyle>;
};

export const ListItem = ({
  title,
  titleTag,
  subTitle,
  renderTitleComponent,
  renderSubTitleComponent,
  renderLeftComponent,
  renderRightComponent,
  renderSeparatorComponent,
  onPress,
  disabled,
  accessibilityLabel,
  accessibilityHint,
  role = 'button',
  checked,
  listItemContainerStyle,
  listItemTitleStyle,
  listItemSubTitleStyle,
  rightComponentStyle,
}: Props) => {
  const defaultTitle = (
    <Text tag={titleTag} style={[styles.text, listItemTitleStyle]}>
      {title ? `${title} ` : ''}
    </Text>
  );
  const defaultSubTitle = !!subTitle && (
    <Text tag="h5" style={[styles.text, listItemSubTitleStyle]}>{`${subTitle} `}</Text>
  );
  const texts = (
    <>
      {renderTitleComponent ? renderTitleComponent() : defaultTitle}
      {renderSubTitleComponent ? renderSubTitleComponent() : defaultSubTitle}
    </>
  );
  const label = accessibilityLabel || undefined;

  return (
    <>
      <PointerPressable
        onPress={onPress}
        disabled={disabled}
        style={[styles.row, onPress && styles.pressable, listItemContainerStyle]}
      >
        {renderLeftComponent && <View style={styles.left}>{renderLeftComponent()}</View>}
        {onPress ? (
          <PressArea
            role={role}
            aria-checked={checked}
            accessibilityLabel={label}
            accessibilityHint={accessibilityHint}
            onPress={onPress}
            style={styles.texts}
          >
            {texts}
          </PressArea>
        ) : (
          <View accessible={!!label} accessibilityLabel={label} style={styles.texts}>
            {texts}
          </View>
        )}
        {renderRightComponent && (
          <View style={[styles.right, rightComponentStyle]}>{renderRightComponent()}</View>
        )}
      </PointerPressable>
      {renderSeparatorComponent?.()}
    </>
  );
};

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    alignItems: 'center',
    padding: moderateScale(8),
  },
  pressable: { minHeight: 44 },
  left: {
    width: moderateScale(30),
    marginRight: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, alignSelf: 'stretch', justifyContent: 'center', outlineOffset: 2 },
  text: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  // Long values wrap, and leave space for the title.
  right: {
    flexShrink: 1,
    maxWidth: '65%',
    marginLeft: moderateScale(10),
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
  },
});
