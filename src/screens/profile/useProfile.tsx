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
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { openOtherApp } from '@/platform/links';
import { app } from '@/store/app';
import { openDownload } from '@/store/kit/openDownload';
import { useActions, useStore } from '@/store/kit/useStore';
import { showMessage } from '@/store/kit/messages';
import { rememberAccount } from '@/store/kit/account';
import { isRejectedByServer, settled } from '@/store/kit/requests';
import { useRunOnce } from '@/store/kit/useRunOnce';
import type { TranslatorLevel } from '@/store/translators';
import { user as userModule } from '@/store/user';
import { certificates as requests } from '@/store/user/papers';
import type { Id, StoredUser, User } from '@/store/user/records';
import { AccountList } from '../session/AccountList';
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
        // At least one level has to be selected. The selection is empty if the levels couldn't be
        // loaded.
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
    showFees: () => openUrl(Config.FEES_URL!),
    openPhrases: () => void openOtherApp(PHRASE_APP).catch(() => Router.open('vtPhrase')),
  };

  const openEntry = ({ action, opens, routeName, log }: ProfileEntry) => {
    if (log) CrashReporter.logScreenWithAction(log);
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

type PanelProps = { visible: boolean; onClose: () => void };

/** A panel that slides in from the bottom. In landscape, it fills the whole height. */
const Panel = ({
  reservedHeight,
  children,
  ...panel
}: PanelProps & { label: string; reservedHeight: number; children: ReactNode }) => {
  const { width, height } = useWindowDimensions();
  const top = width > height ? 0 : Math.max(0, height - moderateScale(450) - reservedHeight);
  return (
    <SlidingUpPanel {...panel} top={top} height={height - top} closeTitle="">
      {children}
    </SlidingUpPanel>
  );
};

/** The other accounts on this device. A tap switches to one. */
function AccountsPanel({ accounts, ...panel }: PanelProps & { accounts: StoredUser[] }) {
  const { activateUser, removeUser } = useActions(userModule);
  const [isRemoving, setRemoving] = useState(false);
  const { onClose } = panel;
  return (
    <Panel
      {...panel}
      label={get('CHANGE_USER')}
      reservedHeight={Config.ENV === 'ZEBAPP' ? 115 : 80}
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

/** The certificates that the server creates as a PDF, with its names for them. */
const pdfTypes: Partial<Record<Certificate, string>> = {
  [certForInsurance]: CertificateRequestType.privatePdf,
  [certForGovernment]: CertificateRequestType.govtPdf,
};

const toCertificateRequest = (
  type: Certificate,
  { id, name, dob, email }: User,
  created: string,
) => {
  const own = { translator_id: id, created_by: id };
  const named = { ...own, dob, translator_name: name };
  if (Config.ENV === 'ZEBAPP') return { ...(type === workingWithVT ? named : own), type };
  if (type !== gdprExportRequest) return { ...named, type: pdfTypes[type] ?? type };
  return { translator_id: id, name, dob, email, created, type };
};

/** The delay before the viewer or a message opens, so that the panel has closed. */
const PANEL_CLOSE_MS = 500;

/** Requests a certificate, which opens at once, or an export of the interpreter's personal data. */
function CertificatePanel({ onClose, ...panel }: PanelProps) {
  const userDetails = useStore((state) => state.user.userDetails);
  const [chosen, setChosen] = useState<Certificate>();
  const [isListOpen, setListOpen] = useState(false);
  const { isRunning, runOnce } = useRunOnce();
  /**
   * The time of an export request that got no response. A retry sends the same time, so that the
   * server recognises it as the same request.
   */
  const unconfirmedExport = useRef<string>(undefined);

  const close = () => {
    setListOpen(false);
    onClose();
  };

  const requestCertificate = async (type: Certificate, user: User) => {
    const isSameAccount = rememberAccount();
    const scene = Router.uncoveredScene();
    const created = unconfirmedExport.current ?? dayjs().local().format();
    const isExport = type === gdprExportRequest;
    const result = await runOnce(() => {
      CrashReporter.logScreenWithAction('Submit certificate request');
      return settled(requests.requestCertificate)(toCertificateRequest(type, user, created));
    });
    if (!result) return;
    const isUnconfirmed = !result.ok && !isRejectedByServer(result.failure);
    if (isExport) unconfirmedExport.current = isUnconfirmed ? created : undefined;
    if (!result.ok) {
      // Show nothing if `message` is empty: the session has expired, and the user has already seen
      // a message.
      const { message } = result.failure;
      if (message && isSameAccount())
        showAlert(get('APP_NAME'), message, [{ text: get('OK'), style: 'cancel' }]);
      return;
    }
    setChosen(undefined);
    close();
    await new Promise((resolve) => setTimeout(resolve, PANEL_CLOSE_MS));
    if (!isSameAccount()) return;
    // ZEBAPP saves the certificate in the download folder instead of opening it.
    if (isExport || Config.ENV === 'ZEBAPP') showMessage('success', get('SUCCESS'));
    // Only open the certificate if the user is still on the same screen.
    else if (Router.uncoveredScene() === scene) await openDownload(String(result.data));
  };

  const label = chosen ? get(chosen.toUpperCase()) : get('SELECT_CERTIFICATE_TYPE');
  return (
    <Panel {...panel} label={get('CERTIFICATE_REQUEST')} reservedHeight={115} onClose={close}>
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
                    setChosen(type);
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
            else if (userDetails) void requestCertificate(chosen, userDetails);
          }}
        />
      </ScrollView>
      <Spinner visible={isRunning} />
    </Panel>
  );
}

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  page: { gap: 18, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24 },
  heading: { color: colors.dusky, fontFamily: fonts.medium },
  frame: { borderWidth: 1, borderRadius: 8, borderColor: colors.primary, overflow: 'hidden' },
  field: { flexDirection: 'row', alignItems: 'stretch', minHeight: 50 },
  // Leaves enough width for the longest words of all languages on the smallest phone.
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
