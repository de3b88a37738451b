import type { ColorValue, ModalProps } from 'react-native';
import { CheckMark } from '../CheckMark';
import { isSameValue, toggleOption, type Option } from './options';
import { PickerDialog } from './PickerDialog';
import { usePendingChoice } from './usePendingChoice';

type Props<Choice extends Option> = {
  /** Only the owner hides the picker, as an answer to either callback. */
  visible: boolean;
  title: string;
  options: Choice[];
  initialValues?: Choice[] | null;
  callbackSelectedValues: (options: Choice[]) => void;
  callbackCancel: () => void;
  color?: ColorValue;
  animationType?: ModalProps['animationType'];
};

export function MultiplePicker<Choice extends Option>({
  visible,
  initialValues,
  callbackSelectedValues,
  callbackCancel,
  color,
  ...dialog
}: Props<Choice>) {
  const initial = initialValues ?? [];
  const [selected, select] = usePendingChoice(visible, initial);
  return (
    <PickerDialog
      {...dialog}
      visible={visible}
      role="checkbox"
      isChosen={(option) => selected.some((one) => isSameValue(one, option))}
      renderMark={(isChecked) => <CheckMark isChecked={isChecked} color={color} />}
      onPressOption={(option) => select((chosen) => toggleOption(chosen, option))}
      onConfirm={() => callbackSelectedValues(selected)}
      onCancel={() => {
        callbackCancel();
        select(initial);
      }}
    />
  );
}
