import { ChoiceRow, type ChoiceRowProps } from './ChoiceRow';

type Props<Item> = ChoiceRowProps<Item> & { onClickRadioButton?: (item: Item) => void };

export const RadioButtonItem = <Item,>({ onClickRadioButton, ...row }: Props<Item>) => (
  <ChoiceRow {...row} role="radio" onChoose={onClickRadioButton} />
);
