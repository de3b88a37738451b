import type { ColorValue, ModalProps } from 'react-native';
import { RadioMark } from '../RadioMark';
import { isSameValue, type Option } from './options';
import { PickerDialog } from './PickerDialog';
import { usePendingChoice } from './usePendingChoice';

type Props<Choice extends Option> = {
  /** Only the owner hides the picker, as an answer to either callback. */
  visible: boolean;
  title: string;
  options: Choice[];
  /** The owner's choice so far; an empty record while there is none. */
  initialValue: Choice | Partial<Choice> | null;
  callbackSelectedValue: (option: Choice) => void;
  callbackCancel?: () => void;
  color?: ColorValue;
  animationType?: ModalProps['animationType'];
  /** Gives short lists the height of their rows when false. */
  fullHeight?: boolean;
};

export function SinglePicker<Choice extends Option>({
  visible,
  initialValue,
  callbackSelectedValue,
  callbackCancel,
  color,
  ...dialog
}: Props<Choice>) {
  const initial = [initialValue as Choice];
  const [[selected], select] = usePendingChoice(visible, initial);
  return (
    <PickerDialog
      {...dialog}
      visible={visible}
      role="radio"
      isChosen={(option) => isSameValue(selected, option)}
      renderMark={(isSelected) => <RadioMark isSelected={isSelected} color={color} />}
      onPressOption={(option) => select([option])}
      onConfirm={() => callbackSelectedValue(selected)}
      onCancel={() => {
        callbackCancel?.();
        select(initial);
      }}
    />
  );
}
