/*
 * Connects the profile menu to the store, the router and the panels. It reads the user, derives
 * the visible entries and returns them with a handler that opens one. Scenes open through the
 * router, while the account and certificate panels depend on local state, so at most one of them
 * is visible. A layout must render the returned `panels`, or those two actions show nothing.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { openOtherApp } from '@/platform/links';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import type { TranslatorLevel } from '@/store/translators';
import { user as userModule } from '@/store/user';
import type { Id } from '@/store/user/records';
import { AccountsPanel } from './AccountsPanel';
import { CertificatePanel } from './CertificatePanel';
import { otherAccounts, profileMenuFor, type ProfileEntry } from './profileMenu';

/** The URL scheme of the agency's phrase book app. */
const PHRASE_APP = 'lexivara://';

/** The parts that both layouts of the profile share: the user, the menu entries and the panels. */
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
  // As an effect event, this sees the current badge without making it a dependency. The badge is
  // fetched only if there is none yet, the accounts each time.
  const start = useEffectEvent(() => {
    if (!user.badge) getUserBadge();
    getUsers();
  });
  // Runs again when another account becomes the current one, but not when other details change.
  useEffect(() => start(), [user.userDetails?.id]);

  const chooseLevels = () => {
    // Read when the entry is pressed, so levels that loaded after the last render are included.
    const { translatorLevels } = AppStore.getState().translators;
    // Keeps the user for whom the selection was opened, and hands it over with the result, as the
    // handler runs later.
    const shown = user.userDetails;
    // Stored ids are compared as numbers, so a setting of ["2"] preselects the level with id 2.
    // Without a setting nothing is preselected.
    const setting: Id[] = shown?.customer_data?.translator_levels_setting ?? [];
    Router.open('selectTranslatorLevels', {
      genderEnabled: false,
      initialValue: translatorLevels.filter(({ id }: TranslatorLevel) =>
        setting.map(Number).includes(id),
      ),
      selectionsHandler: (chosen: TranslatorLevel[]) => {
        // Don't save an empty selection: at least one level is required, and the list of levels may
        // have failed to load.
        if (!chosen.length) return;
        const ids = chosen.map(({ id }) => id);
        updateProfileSetting({ shown, customer_data: { translator_levels_setting: ids } });
      },
    });
  };

  const actions: Record<NonNullable<ProfileEntry['action']>, () => void> = {
    switchAccount: () => setOpenPanel('accounts'),
    askForCertificate: () => setOpenPanel('certificate'),
    chooseLevels,
    // The assertion holds because the price list entry is hidden while the URL is empty.
    showFees: () => openUrl(Config.FEES_URL!),
    // If the other app can't be opened, the phrases open in a scene of this app instead.
    openPhrases: () => void openOtherApp(PHRASE_APP).catch(() => Router.open('vtPhrase')),
  };

  const openEntry = ({ action, opens, routeName, log }: ProfileEntry) => {
    if (log) CrashReporter.logScreenWithAction(log);
    // Compares with undefined, because an empty route is a value to store. The route is set before
    // the scene opens.
    if (routeName !== undefined) routeChange(routeName);
    if (opens) Router.open(opens);
    if (action) actions[action]();
  };
  const close = () => setOpenPanel(undefined);

  return {
    ...user,
    entries: profileMenuFor(user),
    openEntry,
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
