import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  Icon,
  PressArea,
  RadioMark,
  SlidingUpPanel,
  Spinner,
  StrongButton,
  Text,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CertificateRequestType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { parsedError } from '@/core/http/serviceError';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { openOtherApp } from '@/platform/links';
import { app } from '@/store/app';
import { openFetched, sameAccount, showMessage } from '@/store/kit/scenes';
import { useActions, useStore } from '@/store/kit/useStore';
import { isRejectedByServer } from '@/store/kit/requests';
import type { TranslatorLevel } from '@/store/translators';
import { user as userModule } from '@/store/user';
import { certificates as requests } from '@/store/user/papers';
import type { Id, StoredUser, User } from '@/store/user/records';
import { AccountList } from '../session/AccountList';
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
    const shown = user.userDetails;
    const setting: Id[] = shown?.customer_data?.translator_levels_setting ?? [];
    Router.open('selectTranslatorLevels', {
      genderEnabled: false,
      initialValue: translatorLevels.filter(({ id }: TranslatorLevel) =>
        setting.map(Number).includes(id),
      ),
      selectionsHandler: (chosen: TranslatorLevel[]) => {
        // The last one can't be taken away: none were there to choose from.
        if (!chosen.length) return;
        const ids = chosen.map(({ id }) => id);
        updateProfileSetting({ shown, customer_data: { translator_levels_setting: ids } });
      },
    });
  };

  const deeds: Record<NonNullable<ProfileEntry['does']>, () => void> = {
    switchAccount: () => setOpenPanel('accounts'),
    askForCertificate: () => setOpenPanel('certificate'),
    chooseLevels,
    showFees: () => openUrl(Config.FEES_URL!),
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

type PanelProps = { visible: boolean; onClose: () => void };

/** What slides over the profile, as high as it takes; on its side the phone has room for no more. */
const Panel = ({
  rim,
  children,
  ...panel
}: PanelProps & { label: string; rim: number; children: ReactNode }) => {
  const { width, height } = useWindowDimensions();
  const top = width > height ? 0 : Math.max(0, height - moderateScale(450) - rim);
  return (
    <SlidingUpPanel {...panel} top={top} height={height - top} closeTitle="">
      {children}
    </SlidingUpPanel>
  );
};

/** The other accounts on this device, to switch to with one tap. */
function AccountsPanel({ accounts, ...panel }: PanelProps & { accounts: StoredUser[] }) {
  const { activateUser, removeUser } = useActions(userModule);
  const [isRemoving, setRemoving] = useState(false);
  const { onClose } = panel;
  return (
    <Panel {...panel} label={get('CHANGE_USER')} rim={Config.ENV === 'ZEBAPP' ? 115 : 80}>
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
        onRemove={(id) => {
          onClose();
          removeUser(id);
        }}
      />
    </Panel>
  );
}

const { workingWithVT, certForInsurance, certForGovernment, gdprExportRequest } =
  CertificateRequestType;
const certificates = [workingWithVT, certForInsurance, certForGovernment, gdprExportRequest];
type Certificate = (typeof certificates)[number];

/** What the back-end calls the papers that it draws up at once. */
const papers: Partial<Record<Certificate, string>> = {
  [certForInsurance]: CertificateRequestType.privatePdf,
  [certForGovernment]: CertificateRequestType.govtPdf,
};

const requestFor = (type: Certificate, { id, name, dob, email }: User, created: string) => {
  const own = { translator_id: id, created_by: id };
  const named = { ...own, dob, translator_name: name };
  if (Config.ENV === 'ZEBAPP') return { ...(type === workingWithVT ? named : own), type };
  if (type !== gdprExportRequest) return { ...named, type: papers[type] ?? type };
  return { translator_id: id, name, dob, email, created, type };
};

/** The viewer and messages come when the panel is out of their way. */
const PANEL_GONE = 500;

/** An interpreter asks for a certificate, which opens at once, or for all that the agency knows of them. */
function CertificatePanel({ onClose, ...panel }: PanelProps) {
  const userDetails = useStore((state) => state.user.userDetails);
  const [chosen, choose] = useState<Certificate>();
  const [isListOpen, setListOpen] = useState(false);
  const [isAsking, setAsking] = useState(false);
  const isSent = useRef(false);
  /** When an export was asked for whose answer was lost: by that the agency knows the same wish again. */
  const unheard = useRef<string>(undefined);

  const close = () => {
    setListOpen(false);
    onClose();
  };

  const ask = async (type: Certificate, asker: User) => {
    // The second tap comes before the spinner is drawn.
    if (isSent.current) return;
    isSent.current = true;
    CrashReporter.logScreenWithAction('Submit certificate request');
    const isSameAccount = sameAccount();
    const scene = Router.uncoveredScene();
    let answer: unknown;
    setAsking(true);
    const created = unheard.current ?? dayjs().local().format();
    const isExport = type === gdprExportRequest;
    try {
      answer = await requests.requestCertificate(requestFor(type, asker, created));
      if (isExport) unheard.current = undefined;
    } catch (failure) {
      if (isExport) unheard.current = isRejectedByServer(failure) ? undefined : created;
      // Without a text the session has ended, and the user is being told already.
      const { message } = parsedError(failure);
      if (message && isSameAccount())
        showAlert(get('APP_NAME'), message, [{ text: get('OK'), style: 'cancel' }]);
      return;
    } finally {
      isSent.current = false;
      setAsking(false);
    }
    choose(undefined);
    close();
    await new Promise((gone) => setTimeout(gone, PANEL_GONE));
    if (!isSameAccount()) return;
    // Other editions leave the paper among the app's documents.
    if (isExport || Config.ENV === 'ZEBAPP') showMessage('success', get('SUCCESS'));
    // Nobody wants it over another screen that they have turned to.
    else if (Router.uncoveredScene() === scene) await openFetched(String(answer));
  };

  const label = chosen ? get(chosen.toUpperCase()) : get('SELECT_CERTIFICATE_TYPE');
  return (
    <Panel {...panel} label={get('CERTIFICATE_REQUEST')} rim={115} onClose={close}>
      <ScrollView contentContainerStyle={styles.page}>
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('SELECT_CERTIFICATE_TYPE_YOU_WANT_TO_REQUEST')}
        </Text>
        <View style={styles.frame}>
          <PressArea
            accessibilityLabel={label}
            aria-expanded={isListOpen}
            style={styles.field}
            onPress={() => setListOpen(!isListOpen)}
          >
            <Text tag="h3" style={[styles.choice, !chosen && styles.none]}>
              {label}
            </Text>
            <View style={styles.arrow}>
              <Icon
                name={isListOpen ? 'chevron-up' : 'chevron-down'}
                size={22}
                color={colors.white}
              />
            </View>
          </PressArea>
          {isListOpen && (
            <View role="radiogroup">
              {certificates.map((type) => (
                <PressArea
                  key={type}
                  role="radio"
                  aria-checked={type === chosen}
                  accessibilityLabel={get(type.toUpperCase())}
                  style={styles.option}
                  onPress={() => {
                    CrashReporter.logScreenWithAction('Clicked Request Type');
                    choose(type);
                    setListOpen(false);
                  }}
                >
                  <RadioMark isSelected={type === chosen} />
                  <Text tag="h3" style={styles.choice}>
                    {get(type.toUpperCase())}
                  </Text>
                </PressArea>
              ))}
            </View>
          )}
        </View>
        <StrongButton
          noMargin
          title={get(Config.ENV === 'ZEBAPP' ? 'BOOK2' : 'SUBMIT_REQUEST')}
          isReady={!!chosen}
          onPress={() => {
            if (!chosen) setListOpen(true);
            else if (userDetails) void ask(chosen, userDetails);
          }}
        />
      </ScrollView>
      <Spinner visible={isAsking} />
    </Panel>
  );
}

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  page: { gap: 18, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24 },
  heading: { color: colors.dusky, fontFamily: fonts.medium },
  frame: { borderWidth: 1, borderRadius: 8, borderColor: colors.primary, overflow: 'hidden' },
  field: { flexDirection: 'row', alignItems: 'stretch', minHeight: 50 },
  // The longest words of all languages have room on the smallest phone.
  choice: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'center',
    paddingVertical: 8,
    paddingHorizontal: 10,
    color: colors.dusky,
    fontFamily: fonts.regular,
  },
  none: { color: textColor.dark },
  arrow: {
    width: 44,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary,
  },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 50,
    paddingLeft: 12,
    borderTopWidth: 1,
    borderTopColor: borderColors.light,
  },
});
