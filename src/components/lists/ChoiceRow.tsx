import { memo, useLayoutEffect, useRef } from 'react';
import { View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { ListItem } from './ListItem';

type ChoiceRowProps<Item> = {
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

function ChoiceRow<Item>({ item, onChoose, ...row }: Props<Item>) {
  // `MemoizedRow` never updates its `onPress`. Read the latest item and callback from a ref.
  const latest = useRef({ item, onChoose });
  useLayoutEffect(() => {
    latest.current = { item, onChoose };
  });
  const press = () => latest.current.onChoose?.(latest.current.item as Item);
  return <MemoizedRow {...row} onPress={press} />;
}

type MemoizedRowProps = Omit<Props<never>, 'item' | 'onChoose'> & { onPress: () => void };

/** Only re-renders for a new id, title or check mark. This keeps long lists fast. */
const MemoizedRow = memo(
  ({ isChecked, role, listItemTitleStyle, ...row }: MemoizedRowProps) => (
    <ListItem
      {...row}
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

// The box is also rendered without a check mark, so that the row keeps its height when it is
// chosen.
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
