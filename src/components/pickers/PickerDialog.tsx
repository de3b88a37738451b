import type { ReactElement } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, type ModalProps } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { List } from '../List';
import { ListItem } from '../ListItem';
import { Select } from '../Select';
import type { Option } from './options';

type Props<Choice> = {
  visible: boolean;
  title: string;
  options: Choice[];
  animationType?: ModalProps['animationType'];
  fullHeight?: boolean;
  role: 'radio' | 'checkbox';
  isChosen: (option: Choice) => boolean;
  renderMark: (isChosen: boolean) => ReactElement;
  onPressOption: (option: Choice) => void;
  onCancel: () => void;
  onConfirm: () => void;
};

/** The dialog in which both pickers show their options. */
export function PickerDialog<Choice extends Option>({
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
}: Props<Choice>) {
  const { width, height } = useWindowDimensions();
  return (
    <Select
      visible={visible}
      titleText={title}
      animationType={animationType}
      cancelText={get('CANCEL')}
      confirmText={get('DONE')}
      callbackCancel={onCancel}
      callbackConfirm={onConfirm}
      selectContainerStyle={{ width: width * 0.7 }}
      contentContainerStyle={[styles.content, fullHeight && { height: height * 0.4 }]}
      headerTitleStyle={styles.strong}
      cancelTitleStyle={styles.quiet}
      confirmTitleStyle={styles.strong}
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

const styles = StyleSheet.create({
  content: { flexDirection: 'row' },
  list: { flex: 1, maxHeight: '100%' },
  row: { padding: moderateScale(5) },
  strong: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  quiet: { color: theme.colors.gray, fontFamily: theme.fonts.regular },
});
