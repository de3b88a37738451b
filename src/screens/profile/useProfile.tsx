import { useEffect, useEffectEvent, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { openAddress } from '@/core/openAddress';
import { Router } from '@/core/router';
import { openOtherApp } from '@/platform/links';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import type { TranslatorLevel } from '@/store/translators';
import { user as userModule } from '@/store/user';
import { AccountsPanel, CertificatePanel } from './panels';
import { otherAccounts, profileMenuFor, type ProfileEntry } from './profileMenu';

/** The agency's app of phrases, which is another one than this. */
const PHRASE_APP = 'lexivara://';

/** What both layouts of the profile have in common: whose it is, and what its entries do. */
export function useProfile() {
  const user = useStore(({ user: state }) => ({
    userDetails: state.userDetails,
    userEmploymentStatus: state.userEmploymentStatus,
    isCustomer: state.isCustomer,
    isTranslator: state.isTranslator,
    users: state.users,
    badge: state.translatorBadge,
  }));
  const { getUsers, getUserBadge, updateProfileSetting } = useActions(userModule);
  const { routeChange } = useActions(app);
  const [openPanel, setOpenPanel] = useState<'accounts' | 'certificate'>();
  const start = useEffectEvent(() => {
    if (!user.badge) getUserBadge();
    getUsers();
  });
  useEffect(() => start(), [user.userDetails?.id]);

  const chooseLevels = () => {
    const { translatorLevels } = AppStore.getState().translators;
    const setting: unknown[] = user.userDetails?.customer_data?.translator_levels_setting ?? [];
    Router.open('selectTranslatorLevels', {
      genderEnabled: false,
      initialValue: translatorLevels.filter(({ id }: TranslatorLevel) => setting.includes(id)),
      selectionsHandler: (chosen: TranslatorLevel[]) => {
        // The last one can't be taken away: none were there to choose from.
        if (!chosen.length) return;
        const ids = chosen.map(({ id }) => id);
        updateProfileSetting({ customer_data: { translator_levels_setting: ids } });
      },
    });
  };

  const deeds: Record<NonNullable<ProfileEntry['does']>, () => void> = {
    switchAccount: () => setOpenPanel('accounts'),
    askForCertificate: () => setOpenPanel('certificate'),
    chooseLevels,
    showFees: () => openAddress(Config.FEES_URL!),
    openPhrases: () => void openOtherApp(PHRASE_APP).catch(() => Router.open('vtPhrase')),
  };

  const choose = ({ does, opens, routeName, log }: ProfileEntry) => {
    if (log) CrashReporter.logScreenWithAction(log);
    if (routeName !== undefined) routeChange(routeName);
    if (opens) Router.open(opens);
    if (does) deeds[does]();
  };
  const close = () => setOpenPanel(undefined);

  return {
    ...user,
    entries: profileMenuFor(user),
    choose,
    panels: (
      <>
        <AccountsPanel
          accounts={otherAccounts(user)}
          visible={openPanel === 'accounts'}
          onClose={close}
        />
        <CertificatePanel visible={openPanel === 'certificate'} onClose={close} />
      </>
    ),
  };
}
