/*
 * Draws one row: something on the left, title and subtitle in the middle, something on the right,
 * and a separator below. Each part can be replaced or filled by a function of the caller. With
 * `onPress` both the row's surface and the words inside it can be pressed; without it the words
 * are a plain view. Only the words carry role, state and label for screen readers.
 */
import type { ReactElement } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { PressArea } from './PressArea';
import { PressSurface } from './PressSurface';
import { Text } from './Text';

/**
 * Allows false and undefined, so that a caller can write a condition before the element.
 */
type Draw = () => ReactElement | null | undefined | false;

export type ListItemProps = {
  title?: string;
  titleTag?: HeadingTag;
  subTitle?: string;
  /**
   * Takes the place of the title, whose text, tag and style are then unused.
   */
  renderTitleComponent?: Draw;
  renderSubTitleComponent?: Draw;
  /**
   * The box around it is drawn as soon as the function is given, even if it returns nothing.
   * Leaving the function out gives the space to the words.
   */
  renderLeftComponent?: Draw;
  renderRightComponent?: Draw;
  /** Drawn under the row. */
  renderSeparatorComponent?: Draw;
  /**
   * Decides whether the words become a control, and gives the row its least height of 44.
   */
  onPress?: () => void;
  /** Leaves only the title to be pressed. */
  disabled?: boolean;
  accessibilityLabel?: string;
  /** What the row is to screen readers. */
  role?: 'button' | 'checkbox' | 'radio' | 'switch';
  /**
   * Reaches screen readers only in a row with `onPress`, like `role`; the row draws no mark for
   * it.
   */
  checked?: boolean;
  listItemContainerStyle?: StyleProp<ViewStyle>;
  listItemTitleStyle?: StyleProp<TextStyle>;
  listItemSubTitleStyle?: StyleProp<TextStyle>;
  /**
   * Has no effect without `renderRightComponent`.
   */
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
  role = 'button',
  checked,
  listItemContainerStyle,
  listItemTitleStyle,
  listItemSubTitleStyle,
  rightComponentStyle,
}: ListItemProps) => {
  // Made once and put into either the pressable or the plain wrapper. A missing title still leaves
  // an empty text, whereas a missing subtitle leaves none.
  const words = (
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
  // An empty label counts as none. A plain row is then not grouped into one element, and its texts
  // can be read by themselves.
  const label = accessibilityLabel || undefined;

  return (
    <>
      <PressSurface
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
            onPress={onPress}
            style={styles.words}
          >
            {words}
          </PressArea>
        ) : (
          <View accessible={!!label} accessibilityLabel={label} style={styles.words}>
            {words}
          </View>
        )}
        {renderRightComponent && (
          <View style={[styles.right, rightComponentStyle]}>{renderRightComponent()}</View>
        )}
      </PressSurface>
      {renderSeparatorComponent?.()}
    </>
  );
};

/**
 * The words take the width that the sides leave over, and the right side gets at most 65% of the
 * row.
 */
const styles = StyleSheet.create({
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
  // A long value runs on in further lines, and leaves room for the title.
  right: {
    flexShrink: 1,
    maxWidth: '65%',
    marginLeft: moderateScale(10),
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
  },
});
