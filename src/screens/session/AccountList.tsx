/*
 * Lists the stored accounts, followed by one row to add an account and one to switch removal on or
 * off. The parent owns the accounts and the removal mode; this component only reports taps through
 * callbacks. The mode decides whether a tap on an account chooses it or asks to remove it.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon } from '@/components/basics/Icon';
import { PressArea } from '@/components/basics/PressArea';
import { Text } from '@/components/basics/Text';
import { askFirst } from '@/core/askFirst';
import { theme } from '@/core/theme';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import type { StoredUser } from '@/store/user/records';
import { roleKey } from './signInRules';

type Props = {
  accounts: StoredUser[];
  /** If true, a tap on an account asks to remove it. */
  isRemoving: boolean;
  /**
   * Receives the wanted mode. The list changes only when the parent passes it back as
   * `isRemoving`.
   */
  onChangeRemoving: (isRemoving: boolean) => void;
  onChoose: (account: StoredUser) => void;
  onAdd: () => void;
  onRemove: (id: StoredUser['id']) => void;
};

/**
 * Account rows have a `subTitle`, the translated role. The two action rows have none, which also
 * gives them the smaller icon.
 */
type RowProps = { icon: string; title: string; subTitle?: string; danger?: boolean };

const { colors, fonts, textColor } = theme;

export function AccountList({
  accounts,
  isRemoving,
  onChangeRemoving,
  onChoose,
  onAdd,
  onRemove,
}: Props) {
  const askToRemove = ({ id }: StoredUser) => {
    // Logged before the question, so the log also contains removals that the user then cancels.
    CrashReporter.logScreenWithAction('Remove User');
    // Runs as the callback of the question. It also ends removal mode, so the next tap on an
    // account chooses it instead of asking to remove another.
    const remove = () => {
      onRemove(id);
      onChangeRemoving(false);
    };
    askFirst('Are you sure you want to remove this user?', remove, { isDestructive: true });
  };

  return (
    <ScrollView
      // On Android, a swipe over this list would otherwise scroll the `ScrollView` around it.
      nestedScrollEnabled
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
    >
      {accounts.map((account) => (
        <PressArea
          key={account.id}
          style={styles.row}
          onPress={() => (isRemoving ? askToRemove(account) : onChoose(account))}
          accessibilityLabel={[
            ...(isRemoving ? [get('REMOVE_ACCOUNT')] : []),
            account.name,
            get(roleKey(account)),
          ].join(', ')}
        >
          <Row icon="person-circle" title={account.name} subTitle={get(roleKey(account))} />
          {isRemoving && <Icon name="remove-circle" size={24} color={colors.danger} />}
        </PressArea>
      ))}
      <PressArea
        accessibilityLabel={get('ADD_ACCOUNT')}
        style={[styles.row, styles.separated]}
        onPress={onAdd}
      >
        <Row icon="add-circle-outline" title={get('ADD_ACCOUNT')} />
      </PressArea>
      <PressArea
        style={styles.row}
        onPress={() => onChangeRemoving(!isRemoving)}
        accessibilityLabel={get('REMOVE_ACCOUNT')}
      >
        <Row icon="remove-circle-outline" title={get('REMOVE_ACCOUNT')} danger={isRemoving} />
      </PressArea>
    </ScrollView>
  );
}

/**
 * Returns a fragment, so that the icon and the texts become direct children of the pressable row
 * and follow its horizontal layout. Icons measure 40 with a subtitle and 24 without, but both get
 * a width of 44, which keeps the titles aligned.
 */
const Row = ({ icon, title, subTitle, danger }: RowProps) => (
  <>
    <Icon
      name={icon}
      size={subTitle ? 40 : 24}
      color={danger ? colors.danger : colors.primary}
      style={styles.icon}
    />
    <View style={styles.texts}>
      <Text tag="h3" style={styles.title}>
        {title}
      </Text>
      {subTitle && <Text style={styles.subTitle}>{subTitle}</Text>}
    </View>
  </>
);

/**
 * `texts` takes the remaining width and so pushes the removal icon to the right edge.
 */
const styles = StyleSheet.create({
  content: { paddingVertical: 8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingVertical: 6,
    paddingHorizontal: 16,
  },
  separated: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.grey },
  icon: { width: 44, textAlign: 'center' },
  texts: { flex: 1, marginLeft: 8 },
  title: { color: colors.dusky, fontFamily: fonts.medium },
  subTitle: { color: textColor.dark, fontFamily: fonts.regular },
});
