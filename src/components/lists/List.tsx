import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { PointerPressable } from '../basics/PointerPressable';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = {
  children?: ReactNode;
  headerTitle?: string;
  /** Shown instead of the default header. */
  headerTitleComponent?: () => ReactElement | null;
  hideBulletIcon?: boolean;
  listContainerStyle?: StyleProp<ViewStyle>;
  headerContainerStyle?: StyleProp<ViewStyle>;
  headerTitleStyle?: StyleProp<TextStyle>;
};

export const List = ({
  children,
  headerTitle,
  headerTitleComponent,
  hideBulletIcon,
  listContainerStyle,
  headerContainerStyle,
  headerTitleStyle,
}: Props) => (
  <View style={listContainerStyle}>
    {headerTitleComponent
      ? headerTitleComponent()
      : !!headerTitle && (
          <View style={[styles.header, headerContainerStyle]}>
            {!hideBulletIcon && (
              <Icon
                set={FontAwesome}
                name="circle"
                size={moderateScale(10)}
                color={theme.colors.primary}
                style={styles.bullet}
              />
            )}
            <Text role="heading" style={[styles.title, headerTitleStyle]}>
              {headerTitle}
            </Text>
          </View>
        )}
    {children}
  </View>
);

type Render = () => ReactElement | null | undefined | false;

type ListItemProps = {
  title?: string;
  titleTag?: HeadingTag;
  subTitle?: string;
  renderTitleComponent?: Render;
  renderSubTitleComponent?: Render;
  renderLeftComponent?: Render;
  renderRightComponent?: Render;
  /** Rendered below the row. */
  renderSeparatorComponent?: Render;
  onPress?: () => void;
  /** Only lets the title be pressed, instead of the whole row. */
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  /** The role of the row for screen readers. */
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
}: ListItemProps) => {
  const texts = (
    <>
      {renderTitleComponent ? (
        renderTitleComponent()
      ) : (
        <Text tag={titleTag} style={[styles.text, listItemTitleStyle]}>
          {title ? `${title} ` : ''}
        </Text>
      )}
      {renderSubTitleComponent
        ? renderSubTitleComponent()
        : !!subTitle && (
            <Text tag="h5" style={[styles.text, listItemSubTitleStyle]}>{`${subTitle} `}</Text>
          )}
    </>
  );
  const label = accessibilityLabel || undefined;

  return (
    <>
      <PointerPressable
        onPress={onPress}
        disabled={disabled}
        style={[styles.row, onPress && styles.touchable, listItemContainerStyle]}
      >
        {renderLeftComponent && <View style={styles.left}>{renderLeftComponent()}</View>}
        {onPress ? (
          <PressArea
            role={role}
            aria-checked={checked}
            accessibilityLabel={label}
            accessibilityHint={accessibilityHint}
            onPress={onPress}
            style={styles.words}
          >
            {texts}
          </PressArea>
        ) : (
          <View accessible={!!label} accessibilityLabel={label} style={styles.words}>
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
  header: {
    flexDirection: 'row',
    // Aligns the bullet with the first line of a long title.
    alignItems: 'baseline',
    padding: moderateScale(20),
    backgroundColor: theme.colors.light,
  },
  bullet: { marginRight: moderateScale(8) },
  title: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.bold },
  row: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    alignItems: 'center',
    padding: moderateScale(8),
  },
  touchable: { minHeight: 44 },
  left: {
    width: moderateScale(30),
    marginRight: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, alignSelf: 'stretch', justifyContent: 'center', outlineOffset: 2 },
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
