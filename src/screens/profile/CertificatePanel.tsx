/*
 * Lets the user choose one certificate type and sends the request for it. The panel keeps the
 * choice and the state of the fold-out list, while `useCertificateRequest` handles the sending,
 * the errors and what follows a success. After a success the panel closes first; then, depending
 * on type and brand, a message appears or the document opens. Because the request takes time, the
 * account and the scene are noted at the start and compared again before anything is shown.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon, PressArea, RadioMark, Spinner, StrongButton, Text } from '@/components';
import { Config } from '@/core/config';
import { CertificateRequestType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { rememberAccount } from '@/store/kit/account';
import { showMessage } from '@/store/kit/messages';
import { isRejectedByServer, settled } from '@/store/kit/requests';
import { openDownload } from '@/store/kit/openDownload';
import { useRunOnce } from '@/store/kit/useRunOnce';
import { useStore } from '@/store/kit/useStore';
import { certificateRequests } from '@/store/user/certificates';
import type { User } from '@/store/user/records';
import { ProfilePanel, type PanelProps } from './ProfilePanel';

const { workingWithVT, certForInsurance, certForGovernment, gdprExportRequest } =
  CertificateRequestType;
/**
 * The options appear in this order.
 */
const certificates = [workingWithVT, certForInsurance, certForGovernment, gdprExportRequest];
type Certificate = (typeof certificates)[number];

/**
 * The text key is the type's own value in capitals, so a new type also needs a text under that
 * key.
 */
const nameOf = (certificate: Certificate) => get(certificate.toUpperCase());

/** Lets an interpreter request a certificate, or an export of their personal data. */
export function CertificatePanel({ visible, onClose }: PanelProps) {
  const userDetails = useStore((state) => state.user.userDetails);
  // Undefined until the user picks a type. It survives closing the panel as long as this component
  // stays mounted, and is only cleared after a successful request.
  const [chosen, setChosen] = useState<Certificate>();
  const [isListOpen, setListOpen] = useState(false);
  // Folds the list as well, so that it isn't still open when the panel is shown again.
  const close = () => {
    setListOpen(false);
    onClose();
  };
  const { isRunning, requestCertificate } = useCertificateRequest(() => {
    setChosen(undefined);
    close();
  });
  const submit = () => {
    // Without a choice, submitting opens the list to show what is needed. With a choice but no
    // loaded user nothing is sent, as the request needs the user's data.
    if (!chosen) setListOpen(true);
    else if (userDetails) void requestCertificate(chosen, userDetails);
  };

  // Also serves as the accessibility label of the field, so screen readers announce the current
  // choice.
  const fieldText = chosen ? nameOf(chosen) : get('SELECT_CERTIFICATE_TYPE');
  return (
    <ProfilePanel
      visible={visible}
      onClose={close}
      label={get('CERTIFICATE_REQUEST')}
      extraHeight={115}
    >
      <ScrollView contentContainerStyle={styles.page}>
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('SELECT_CERTIFICATE_TYPE_YOU_WANT_TO_REQUEST')}
        </Text>
        <View style={styles.frame}>
          <PressArea
            accessibilityLabel={fieldText}
            aria-expanded={isListOpen}
            style={styles.field}
            onPress={() => setListOpen(!isListOpen)}
          >
            <Text tag="h3" style={[styles.choice, !chosen && styles.none]}>
              {fieldText}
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
              {certificates.map((certificate) => (
                <PressArea
                  key={certificate}
                  role="radio"
                  aria-checked={certificate === chosen}
                  accessibilityLabel={nameOf(certificate)}
                  style={styles.option}
                  onPress={() => {
                    CrashReporter.logScreenWithAction('Clicked Request Type');
                    setChosen(certificate);
                    setListOpen(false);
                  }}
                >
                  <RadioMark isSelected={certificate === chosen} />
                  <Text tag="h3" style={styles.choice}>
                    {nameOf(certificate)}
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
          onPress={submit}
        />
      </ScrollView>
      <Spinner visible={isRunning} />
    </ProfilePanel>
  );
}

/** The delay before the viewer or a message opens, so that the panel has closed. */
const PANEL_CLOSE_MS = 500;

/**
 * Sends a request and handles its outcome. `onSuccess` is called before any message or viewer
 * opens, and not at all after a failure.
 */
function useCertificateRequest(onSuccess: () => void) {
  const { isRunning, runOnce } = useRunOnce();
  /**
   * The time of an export request that got no response. A retry sends the same time, so that the
   * server recognises it as the same request.
   */
  const unconfirmedExport = useRef<string>(undefined);

  const requestCertificate = async (certificate: Certificate, user: User) => {
    // The user may switch accounts while the request runs. The result then belongs to the earlier
    // account, and neither its error nor its document may be shown.
    const isSameAccount = rememberAccount();
    // The document opens only if this is still the uncovered scene at the end, so it doesn't
    // interrupt a user who has moved on.
    const scene = Router.uncoveredScene();
    const isExport = certificate === gdprExportRequest;
    // If an export at 10:00 gets no response, a retry at 10:05 still sends 10:00. Once the server
    // has answered, with success or a rejection, the next export gets a fresh time.
    const created = unconfirmedExport.current ?? dayjs().local().format();

    const result = await runOnce(() => {
      CrashReporter.logScreenWithAction('Submit certificate request');
      // `settled` reports a failure in its result, through `ok` and `failure`, so the code below
      // can branch on it without a try block.
      return settled(certificateRequests.requestCertificate)(toRequest(certificate, user, created));
    });
    // Without a result there is no outcome to handle: the remembered export time, the choice and
    // the panel stay as they are.
    if (!result) return;
    if (isExport) {
      // Only a failure that isn't a rejection by the server leaves it open whether the export was
      // received. After a rejection the time is dropped, so that a new attempt counts as a new
      // request.
      const isUnconfirmed = !result.ok && !isRejectedByServer(result.failure);
      unconfirmedExport.current = isUnconfirmed ? created : undefined;
    }
    if (!result.ok) {
      // The message is empty if the session has expired: the user has already been notified.
      const { message } = result.failure;
      if (message && isSameAccount())
        showAlert(get('APP_NAME'), message, [{ text: get('OK'), style: 'cancel' }]);
      // The panel stays open with its choice, so the user can simply submit again.
      return;
    }

    // Runs even if the account has changed, so the panel doesn't stay open; only what follows
    // depends on the account.
    onSuccess();
    await new Promise((resolve) => setTimeout(resolve, PANEL_CLOSE_MS));
    // Checked after the wait, so that a switch during the delay counts too.
    if (!isSameAccount()) return;
    // The brand ZEBAPP saves the certificate in the download folder, and doesn't open it.
    if (isExport || Config.ENV === 'ZEBAPP') showMessage('success', get('SUCCESS'));
    else if (Router.uncoveredScene() === scene) await openDownload(String(result.data));
  };
  return { isRunning, requestCertificate };
}

/** The server's names for the certificates that it creates as a PDF. */
const pdfTypes: Partial<Record<Certificate, string>> = {
  [certForInsurance]: CertificateRequestType.privatePdf,
  [certForGovernment]: CertificateRequestType.govtPdf,
};

/**
 * Builds the body of the request, whose fields depend on both brand and type. The order of the
 * checks matters: the brand ZEBAPP returns first, so its exports and PDF types never reach the
 * lines below.
 */
const toRequest = (type: Certificate, { id, name, dob, email }: User, created: string) => {
  const ids = { translator_id: id, created_by: id };
  const idsAndName = { ...ids, dob, translator_name: name };
  // This brand sends the type under its own name. `workingWithVT` carries the name and date of
  // birth, and the other types, the export included, only the ids.
  if (Config.ENV === 'ZEBAPP') return { ...(type === workingWithVT ? idsAndName : ids), type };
  // The one body that contains `created`, and with it the time that a retry repeats. For the other
  // types that argument has no effect.
  if (type === gdprExportRequest) return { translator_id: id, name, dob, email, created, type };
  // The two types in `pdfTypes` are sent under the name found there. `workingWithVT` has no entry,
  // so it falls back to its own value.
  return { ...idsAndName, type: pdfTypes[type] ?? type };
};

/**
 * Used by the components only while they render, but by the styles below as soon as the module
 * loads, so it has to come before them.
 */
const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  page: { gap: 18, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24 },
  heading: { color: colors.dusky, fontFamily: fonts.medium },
  frame: { borderWidth: 1, borderRadius: 8, borderColor: colors.primary, overflow: 'hidden' },
  field: { flexDirection: 'row', alignItems: 'stretch', minHeight: 50 },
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
