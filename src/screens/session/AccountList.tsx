import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { commonStyles, Icon, PressArea, Text } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { StoredUser } from '@/store/user/records';
import { roleKey } from './signInRules';

type Props = {
  accounts: StoredUser[];
  onChoose: (account: StoredUser) => void;
  onAdd: () => void;
  onRemove: (id: StoredUser['id']) => void;
};

type RowProps = { icon: string; title: string; subTitle?: string; danger?: boolean };

const { colors, fonts, textColor } = commonStyles;

/** The people who have signed in on this device; a tap puts one's name into the form. */
export function AccountList({ accounts, onChoose, onAdd, onRemove }: Props) {
  const [isRemoving, setRemoving] = useState(false);

  const askToRemove = ({ id }: StoredUser) => {
    CrashReporter.logScreenWithAction('Remove User');
    showAlert(get('APP_NAME'), 'Are you sure you want to remove this user?', [
      { text: get('NO'), style: 'cancel' },
      {
        text: get('YES'),
        style: 'destructive',
        onPress: () => {
          onRemove(id);
          setRemoving(false);
        },
      },
    ]);
  };

  return (
    <ScrollView
      style={styles.box}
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
      <PressArea style={[styles.row, styles.separated]} onPress={onAdd}>
        <Row icon="add-circle-outline" title={get('ADD_ACCOUNT')} />
      </PressArea>
      <PressArea style={styles.row} onPress={() => setRemoving(true)} aria-selected={isRemoving}>
        <Row icon="remove-circle-outline" title={get('REMOVE_ACCOUNT')} danger={isRemoving} />
      </PressArea>
    </ScrollView>
  );
}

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

const styles = StyleSheet.create({
  box: {
    maxHeight: moderateScale(320),
    backgroundColor: colors.white,
    borderRadius: 16,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.25)',
  },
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
