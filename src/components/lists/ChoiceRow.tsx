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
  // The memoized row keeps old props; a press must still use the latest ones.
  const latest = useRef({ item, onChoose });
  useLayoutEffect(() => {
    latest.current = { item, onChoose };
  });
  const press = useCallback(() => latest.current.onChoose?.(latest.current.item as Item), []);
  return <MemoizedRow {...look} onPress={press} />;
}

type Look = Omit<Props<never>, 'item' | 'onChoose'> & { onPress: () => void };

/** Ignores new callbacks, so that in long lists only rows that look different render again. */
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

/** Always has the size of the check mark, so that the row keeps its height. */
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
