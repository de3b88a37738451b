import { ChoiceRow, type ChoiceRowProps } from './ChoiceRow';

type Props<Item> = ChoiceRowProps<Item> & { onClickCheckBox?: (item: Item) => void };

export const CheckBoxItem = <Item,>({ onClickCheckBox, ...row }: Props<Item>) => (
  <ChoiceRow {...row} role="checkbox" onChoose={onClickCheckBox} />
);
