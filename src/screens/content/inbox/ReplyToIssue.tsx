import { useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  createForm,
  Fact,
  FileField,
  FormBody,
  Html,
  Icon,
  isMarkup,
  LightBoxModal,
  PressArea,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  TextField,
  useDismiss,
  useDraft,
  useField,
  useSceneEvent,
} from '@/components';
import { handlBookingIssueVerbiage } from '@/core/bookingIssueName';
import { CrashReporter } from '@/core/crashReporter';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';
import { useActions, useStore } from '@/store/kit';
import { shownLanguage } from '@/store/languages/service';
import { user } from '@/store/user';
import type { Attachments, BookingIssueComment } from '@/store/user/records';
import { isOver } from './deadline';
import { bookingOf, deadlineOf, firstAssignment } from './issues';
import { useSendingFlag } from './useSendingFlag';

/** A question from the agency about a booking, with the form to answer it. */
export function ReplyToIssue({ issue }: { issue: BookingIssueComment }) {
  const { form } = useDraft(`issue ${issue.id}`, () =>
    createForm({ comment: '', files: [] as Attachments }),
  );
  const { comment, files } = useField(form, (fields) => fields);
  const me = useStore((state) => state.user.userDetails);
  const { isSending, startSending } = useSendingFlag();
  const { replyToIssue } = useActions(user);
  const isShown = useIsShown();
  const dismiss = useDismiss();
  // Keep the form open while the answer is being sent: if the request fails, the user can retry.
  const close = () => void (!isSending && dismiss());
  const [wasTried, setTried] = useState(false);
  const isMissing = wasTried && !comment;
  const assignment = firstAssignment(issue);
  // A user who began to write before the deadline can still send the answer.
  const isClosed = !comment && !files.length && isOver(assignment?.deadline_date);
  const kind = handlBookingIssueVerbiage(issue.booking_issue?.type.type_name ?? '');

  const submit = () => {
    setTried(!comment);
    if (!comment || !me) return;
    CrashReporter.logScreenWithAction('Submit Reply to issue');
    startSending();
    replyToIssue(
      {
        id: issue.booking_issue_id,
        attachments: files,
        data: {
          comment,
          comment_files: [],
          comment_id: issue.id,
          sent_to_user_id: me.id,
          recent_comment_id: issue.id,
        },
      },
      {
        requester: { name: me.name, email: me.email },
        // Always in Swedish, because the agency's staff read this title.
        title: `RE: Viktigt: Vi behöver din återkoppling rörande en bokning (bokn.nr #${bookingOf(issue)})`,
        body: comment,
        vt_user_id: me.id,
        booking_issue_id: issue.id,
        attachments: [],
      },
    );
  };

  return (
    <LightBoxModal onEscape={close}>
      {isShown && <StatusBar hidden />}
      <SceneFrame showHeaderBar={false} onPressedBack={close} hideUrgentInfoBox hideChatBar>
        <FormBody
          style={styles.page}
          buttons={
            !isClosed && (
              <StrongButton
                noMargin
                title={get('SUBMIT')}
                disabled={isSending}
                isReady={!!comment}
                onPress={submit}
              />
            )
          }
        >
          <PressArea accessibilityLabel={get('CLOSE')} onPress={close} style={styles.close}>
            <Icon name="ios-close" size={50} color={theme.colors.gray} />
          </PressArea>
          <View style={styles.heading}>
            <Icon name="md-create" size={24} color={BLUE} />
            <Text fontSize={20} role="heading" style={styles.title}>
              {`${get('NEED_YOUR_ACTIONS')} (${kind})`}
            </Text>
          </View>
          <Question issue={issue} />
          {isClosed ? (
            <Text style={styles.closed}>{get('DEADLINE_PASSED_MESSAGE')}</Text>
          ) : (
            <>
              <TextField
                multiline
                title={`${kind} ${get('EXPLANATION')}`}
                isRequired
                isMissing={isMissing}
                placeholderText={get('WRITE_COMMENT')}
                value={comment}
                onChangeText={(text) => form.set({ comment: text })}
              />
              {/upload/i.test(assignment?.actions ?? '') && (
                <FileField
                  hint={get('TAP_HERE_TO_UPLOAD')}
                  fileName={get('ATTACHMENT')}
                  files={files}
                  onChange={(change) => form.set({ files: change(form.get().files) })}
                />
              )}
            </>
          )}
        </FormBody>
        <Spinner visible={isSending} />
      </SceneFrame>
    </LightBoxModal>
  );
}

/** False while another tab is open. The screen stays mounted meanwhile. */
function useIsShown() {
  const [isShown, setShown] = useState(true);
  useSceneEvent('focus', () => setShown(true));
  useSceneEvent('blur', () => setShown(false));
  return isShown;
}

function Question({ issue }: { issue: BookingIssueComment }) {
  const booking = issue.booking_issue?.booking;
  const comment = issue.comment ?? '';
  return (
    <View style={styles.question}>
      <Fact label={get('BOOKING_ID')} spoken={splitTextFoVoiceOver(bookingOf(issue))}>
        {bookingOf(issue)}
      </Fact>
      {booking && (
        <>
          <Fact label={get('BOOKING_TYPE')}>{BookingRules.bookingType(booking.type)}</Fact>
          <Fact label={get('DUE')}>{booking.due}</Fact>
          <Fact label={get('LANGUAGE')}>{shownLanguage(booking.language_name)}</Fact>
        </>
      )}
      {isMarkup(comment) ? (
        <>
          <Fact label={get('COMMENT')} />
          <Html html={comment} style={styles.value} />
        </>
      ) : (
        <Fact label={get('COMMENT')}>{comment}</Fact>
      )}
      <Text tag="h5" style={styles.deadline}>
        {`${get('LATEST_DATE_TO_SUBMIT')}: ${deadlineOf(issue)}`}
      </Text>
    </View>
  );
}

const BLUE = '#026bb1';
const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 16, paddingTop: 4, gap: 16 },
  close: { alignSelf: 'flex-end', width: 50, height: 50, alignItems: 'center' },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1, color: colors.primary, fontFamily: fonts.bold },
  question: { gap: 6, padding: 14, borderRadius: 14, backgroundColor: colors.lightGrey },
  value: { color: colors.dusky, fontFamily: fonts.regular },
  deadline: { marginTop: 4, color: BLUE, fontFamily: fonts.bold },
  closed: { paddingVertical: 12, textAlign: 'center', color: textColor.dark },
});
