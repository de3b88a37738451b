import { memo, useCallback, useLayoutEffect, useRef } from 'react';
import { View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { ListItem } from './List';

type ChoiceRowProps<Item> = {
  /** Passed to the callback when the row is pressed. */
  item?: Item;
  title?: string;
  titleTag?: HeadingTag;
  isChecked?: boolean;
  id?: unknown;
  listItemContainerStyle?: StyleProp<ViewStyle>;
  listItemTitleStyle?: StyleProp<TextStyle>;
};

type Props<Item> = ChoiceRowProps<Item> & {
  role: 'checkbox' | 'radio';
  onChoose?: (item: Item) => void;
};

/** A row with a check mark at its end when it is chosen. */
function ChoiceRow<Item>({ item, onChoose, ...look }: Props<Item>) {
  // `MemoizedRow` doesn't re-render for a new callback: keep the latest one in a ref, for the next
  // press.
  const latest = useRef({ item, onChoose });
  useLayoutEffect(() => {
    latest.current = { item, onChoose };
  });
  const press = useCallback(() => latest.current.onChoose?.(latest.current.item as Item), []);
  return <MemoizedRow {...look} onPress={press} />;
}

type Look = Omit<Props<never>, 'item' | 'onChoose'> & { onPress: () => void };

/**
 * Only re-renders if the row looks different, and not for new callbacks. This keeps long lists
 * fast.
 */
const MemoizedRow = memo(
  ({ isChecked, role, listItemTitleStyle, ...look }: Look) => (
    <ListItem
      {...look}
      role={role}
      checked={!!isChecked}
      listItemTitleStyle={isChecked ? chosenTitle : listItemTitleStyle}
      renderRightComponent={() => (
        <View style={checkMarkBox}>
          {isChecked && <Icon name="ios-checkmark" size={30} color={theme.colors.primary} />}
        </View>
      )}
    />
  ),
  (before, after) =>
    before.id === after.id && before.isChecked === after.isChecked && before.title === after.title,
);

/**
 * Reserves the space for the check mark, so that the row's height doesn't change when it is chosen.
 */
const checkMarkBox = { width: 30, height: 30 };
const chosenTitle = { color: theme.colors.primary, fontFamily: theme.fonts.bold };

type CheckBoxItemProps<Item> = ChoiceRowProps<Item> & { onClickCheckBox?: (item: Item) => void };

export const CheckBoxItem = <Item,>({ onClickCheckBox, ...row }: CheckBoxItemProps<Item>) => (
  <ChoiceRow {...row} role="checkbox" onChoose={onClickCheckBox} />
);

type RadioButtonItemProps<Item> = ChoiceRowProps<Item> & {
  onClickRadioButton?: (item: Item) => void;
};

export const RadioButtonItem = <Item,>({
  onClickRadioButton,
  ...row
}: RadioButtonItemProps<Item>) => <ChoiceRow {...row} role="radio" onChoose={onClickRadioButton} />;
