import { useState, type ReactElement } from 'react';
import {
  FlatList,
  StyleSheet,
  useWindowDimensions,
  type ColorValue,
  type ModalProps,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { MAX_FRAME_WIDTH } from '../basics/centeredContent';
import { useIsLargeText } from '../basics/Text';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';
import { Select } from '../overlays/Select';
import { CheckMark, RadioMark } from './marks';

export type PickerOption = { label: string; value?: unknown };

type PickerProps<Choice extends PickerOption> = {
  /** The picker doesn't hide itself: the parent has to do so in both callbacks. */
  visible: boolean;
  title: string;
  options: Choice[];
  color?: ColorValue;
  animationType?: ModalProps['animationType'];
};

type SinglePickerProps<Choice extends PickerOption> = PickerProps<Choice> & {
  /** The current choice, or an empty object. */
  initialValue: Choice | Partial<Choice> | null;
  callbackSelectedValue: (option: Choice) => void;
  callbackCancel?: () => void;
  /**
   * By default, the list takes 40 % of the screen's height. If false, a short list is only as high
   * as its rows.
   */
  fullHeight?: boolean;
};

export function SinglePicker<Choice extends PickerOption>({
  visible,
  initialValue,
  callbackSelectedValue,
  callbackCancel,
  color,
  ...dialog
}: SinglePickerProps<Choice>) {
  const initial = [initialValue as Choice];
  const [[selected], setSelected] = usePendingChoice(visible, initial);
  return (
    <PickerDialog
      {...dialog}
      visible={visible}
      role="radio"
      isChosen={(option) => isSameValue(selected, option)}
      renderMark={(isSelected) => <RadioMark isSelected={isSelected} color={color} />}
      onPressOption={(option) => setSelected([option])}
      onConfirm={() => callbackSelectedValue(selected)}
      onCancel={() => {
        callbackCancel?.();
        setSelected(initial);
      }}
    />
  );
}

type MultiplePickerProps<Choice extends PickerOption> = PickerProps<Choice> & {
  initialValues?: Choice[] | null;
  callbackSelectedValues: (options: Choice[]) => void;
  callbackCancel: () => void;
};

export function MultiplePicker<Choice extends PickerOption>({
  visible,
  initialValues,
  callbackSelectedValues,
  callbackCancel,
  color,
  ...dialog
}: MultiplePickerProps<Choice>) {
  const initial = initialValues ?? [];
  const [selected, setSelected] = usePendingChoice(visible, initial);
  return (
    <PickerDialog
      {...dialog}
      visible={visible}
      role="checkbox"
      isChosen={(option) => selected.some((each) => isSameValue(each, option))}
      renderMark={(isChecked) => <CheckMark isChecked={isChecked} color={color} />}
      onPressOption={(option) => setSelected((chosen) => toggleOption(chosen, option))}
      onConfirm={() => callbackSelectedValues(selected)}
      onCancel={() => {
        callbackCancel();
        setSelected(initial);
      }}
    />
  );
}

type PickerDialogProps<Choice extends PickerOption> = Omit<PickerProps<Choice>, 'color'> & {
  fullHeight?: boolean;
  role: 'radio' | 'checkbox';
  isChosen: (option: Choice) => boolean;
  renderMark: (isChosen: boolean) => ReactElement;
  onPressOption: (option: Choice) => void;
  onCancel: () => void;
  onConfirm: () => void;
};

function PickerDialog<Choice extends PickerOption>({
  visible,
  title,
  options,
  animationType,
  fullHeight = true,
  role,
  isChosen,
  renderMark,
  onPressOption,
  onCancel,
  onConfirm,
}: PickerDialogProps<Choice>) {
  const { width, height } = useWindowDimensions();
  const isLargeText = useIsLargeText();
  return (
    <Select
      visible={visible}
      titleText={title}
      animationType={animationType}
      cancelText={get('CANCEL')}
      confirmText={get('DONE')}
      callbackCancel={onCancel}
      callbackConfirm={onConfirm}
      selectContainerStyle={{ width: Math.min(width, MAX_FRAME_WIDTH) * (isLargeText ? 0.9 : 0.7) }}
      contentContainerStyle={[styles.content, fullHeight && { height: height * 0.4 }]}
      headerTitleStyle={styles.title}
      cancelTitleStyle={styles.cancel}
      confirmTitleStyle={styles.confirm}
    >
      <List listContainerStyle={styles.list}>
        <FlatList
          data={options}
          keyExtractor={(option) => String(option.value)}
          role={role === 'radio' ? 'radiogroup' : 'group'}
          renderItem={({ item }) => {
            const chosen = isChosen(item);
            return (
              <ListItem
                title={item.label}
                role={role}
                checked={chosen}
                onPress={() => onPressOption(item)}
                renderLeftComponent={() => renderMark(chosen)}
                listItemContainerStyle={styles.row}
              />
            );
          }}
        />
      </List>
    </Select>
  );
}

/**
 * The options that are marked in the open picker, until the user confirms them. They reset when the
 * picker opens or its initial value changes, but not when the parent re-renders.
 */
function usePendingChoice<Choice extends PickerOption>(visible: boolean, initial: Choice[]) {
  const values = JSON.stringify(initial.map((option) => String(option?.value)));
  const [pending, setPending] = useState(initial);
  const [previous, setPrevious] = useState({ visible, values });

  if (previous.visible !== visible || previous.values !== values) {
    setPrevious({ visible, values });
    if (visible) setPending(initial);
  }
  return [pending, setPending] as const;
}

/** Compares values as strings: the server sends the same id as a number or as a string. */
const isSameValue = (one: PickerOption | undefined, other: PickerOption) =>
  one?.value !== undefined && String(one.value) === String(other.value);

/** The value of the option "All". Choosing it deselects the other options. */
const ALL_VALUE = 99;

export const toggleOption = <Choice extends PickerOption>(chosen: Choice[], option: Choice) => {
  const others = chosen.filter((each) => !isSameValue(each, option));
  if (others.length < chosen.length) return others;
  return option.value === ALL_VALUE ? [option] : [...chosen, option];
};

const styles = StyleSheet.create({
  content: { flexDirection: 'row' },
  list: { flex: 1, maxHeight: '100%' },
  row: { padding: moderateScale(5) },
  title: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  confirm: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  cancel: { color: theme.colors.gray, fontFamily: theme.fonts.regular },
});
