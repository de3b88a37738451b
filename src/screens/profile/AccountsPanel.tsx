import { useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { SlidingUpPanel, type SlidingUpPanelHandle } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { useActions } from '@/store/kit/useStore';
import { user } from '@/store/user';
import type { StoredUser } from '@/store/user/records';
import { AccountList } from '../session/AccountList';

type Props = { accounts: StoredUser[]; visible: boolean; onClose: () => void };

/** The other accounts on this device, to switch to with one tap. */
export function AccountsPanel({ accounts, visible, onClose }: Props) {
  const { activateUser, removeUser } = useActions(user);
  const { width, height } = useWindowDimensions();
  const [isRemoving, setRemoving] = useState(false);
  const panel = useRef<SlidingUpPanelHandle>(undefined);
  const top = width > height ? 0 : Math.max(0, height - moderateScale(450) - 80);

  return (
    <SlidingUpPanel
      visible={visible}
      top={top}
      height={height - top}
      closeTitle=""
      onClose={onClose}
      onRef={(handle) => void (panel.current = handle)}
    >
      <AccountList
        accounts={accounts}
        isRemoving={isRemoving}
        onChangeRemoving={setRemoving}
        onChoose={({ id }) => {
          onClose();
          CrashReporter.logScreenWithAction('Switch User');
          activateUser(id);
        }}
        onAdd={() => {
          onClose();
          Router.open('addAccount');
        }}
        onRemove={removeUser}
      />
    </SlidingUpPanel>
  );
}
