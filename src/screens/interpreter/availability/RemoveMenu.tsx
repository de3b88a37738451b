import { StyleSheet, View } from 'react-native';
import { Icon, PopupMenu, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { name: string; onRemove: () => void };

/** Asks at its own place whether an entry is to go. */
export const RemoveMenu = ({ name, onRemove }: Props) => (
  <PopupMenu
    width={220}
    label={`${get('REMOVE')} ${name}`}
    trigger={
      <View style={styles.trigger}>
        <Text style={styles.word}>{get('REMOVE')}</Text>
        <Icon name="close-circle" size={20} color={theme.textColor.gray} />
      </View>
    }
  >
    {(close) => (
      <View style={styles.menu}>
        <Text style={styles.question}>{get('MODE_OF_TRANSPORT_CONFIRM')}</Text>
        <View style={styles.options}>
          <PressArea
            role="menuitem"
            aria-label={get('YES')}
            style={styles.option}
            onPress={() => {
              close();
              onRemove();
            }}
          >
            <Icon name="checkmark" size={30} color={theme.colors.primary} />
          </PressArea>
          <PressArea role="menuitem" aria-label={get('NO')} style={styles.option} onPress={close}>
            <Icon name="close" size={30} color={theme.colors.danger} />
          </PressArea>
        </View>
      </View>
    )}
  </PopupMenu>
);

const styles = StyleSheet.create({
  trigger: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  word: { color: theme.colors.darkGray },
  menu: { alignItems: 'center', gap: 8, padding: 12 },
  question: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  options: { flexDirection: 'row', alignSelf: 'stretch' },
  option: { flex: 1, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
});
