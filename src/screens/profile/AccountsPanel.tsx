/*
 * Shows the stored accounts in a panel and turns each press in the list into one action: switch to
 * an account, add one, or remove one. Each of the three handlers closes the panel first and only
 * then calls the store or the router. Whether the list is in its removing mode is state of this
 * component, which the list reads and changes through props.
 */
import { useState } from 'react';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions } from '@/store/kit/useStore';
import { user } from '@/store/user';
import type { StoredUser } from '@/store/user/records';
import { AccountList } from '../session/AccountList';
import { ProfilePanel, type PanelProps } from './ProfilePanel';

type Props = PanelProps & { accounts: StoredUser[] };

export function AccountsPanel({ accounts, visible, onClose }: Props) {
  const { activateUser, removeUser } = useActions(user);
  const [isRemoving, setRemoving] = useState(false);
  return (
    <ProfilePanel
      visible={visible}
      onClose={onClose}
      label={get('CHANGE_USER')}
      extraHeight={Config.ENV === 'ZEBAPP' ? 115 : 80}
    >
      <AccountList
        accounts={accounts}
        isRemoving={isRemoving}
        onChangeRemoving={setRemoving}
        onChoose={({ id }) => {
          // Close first, so that the panel is already told to go when the user in the store
          // changes.
          onClose();
          CrashReporter.logScreenWithAction('Switch User');
          activateUser(id);
        }}
        onAdd={() => {
          onClose();
          Router.open('addAccount');
        }}
        onRemove={(id) => {
          onClose();
          removeUser(id);
        }}
      />
    </ProfilePanel>
  );
}
