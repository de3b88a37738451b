import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  AutocompleteTags,
  fieldStyles,
  FormButtons,
  PressArea,
  StrongButton,
  Text,
  useIsLargeText,
  type TagFieldHandle,
} from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';

type Props = { onPressYes: () => void; onPressCancel: () => void };

const showExplanation = () =>
  showAlert('', get('BEFORE_CANCELLING_YOUR_BOOKING_MODAL_DETAIL_DESCRIPTION'), [{ text: 'OK' }]);

/** Offers to have a message conveyed to the person whom the customer wanted to meet. */
export const ConfirmationModal = ({ onPressYes, onPressCancel }: Props) => (
  <View style={stepStyles.step}>
    <Text tag="h2" role="heading" style={stepStyles.title}>
      {get('BEFORE_CANCELLING_YOUR_BOOKING')}
    </Text>
    <Text style={stepStyles.text}>{get('BEFORE_CANCELLING_YOUR_BOOKING_DESCRIPTION')}</Text>
    <PressArea onPress={showExplanation} hitSlop={8} style={styles.link}>
      <Text style={styles.linkText}>{get('WHAT_IS_THIS')}</Text>
    </PressArea>
    <View style={stepStyles.buttons}>
      <StrongButton
        noMargin
        title={get('YES_CANCEL_BOOKIN_AND_CONVEY_MESSAGE')}
        onPress={onPressYes}
      />
      <StrongButton
        noMargin
        title={get('NO_JUST_CANCEL_BOOKIN')}
        color="red"
        onPress={onPressCancel}
      />
    </View>
  </View>
);

export type EmailTag = { name: string; email: string };

type EmailConfirmationProps = {
  booking: Booking;
  /** The initial recipients. By default, those of the booking. */
  recipients?: EmailTag[];
  onPressBack: () => void;
  onPressConfirm: (tags: EmailTag[]) => void;
};

const tagOf = (email: string): EmailTag => ({ name: email, email });

const recipientsOf = ({ notification_types }: Booking) => [
  ...new Set(
    notification_types?.flatMap(({ type, recipient }) => (type === 'email' && recipient) || []),
  ),
];

/** Asks whom to notify of the cancellation. */
export function EmailConfirmation({
  booking,
  recipients = recipientsOf(booking).map(tagOf),
  onPressBack,
  onPressConfirm,
}: EmailConfirmationProps) {
  const isLargeText = useIsLargeText();
  const field = useRef<TagFieldHandle>(undefined);
  const [tags, setTags] = useState(recipients);
  /** Keeps removed recipients until another one is added, so that they can be chosen again. */
  const [suggestions, setSuggestions] = useState(tags);
  const add = (email: string) => {
    if (tags.some((tag) => tag.email === email)) return;
    const next = [...tags, tagOf(email)];
    setTags(next);
    setSuggestions(next);
  };

  return (
    <View style={stepStyles.step}>
      <Text tag="h3" role="heading" style={stepStyles.title}>
        {get('YOUR_BOOKING_WILL_BE_CANCELED')}
      </Text>
      <Text style={stepStyles.text}>{get('WHERE_WOULD_YOU_LIKE_TO_RECEIVE_BOOKING')}</Text>
      <ScrollView
        style={[styles.emails, isLargeText && styles.higher]}
        keyboardShouldPersistTaps="handled"
      >
        <AutocompleteTags
          isMultiple
          scrollable
          name="email"
          stateName="emails"
          placeholder={get('EMAIL')}
          tags={tags}
          suggestions={suggestions}
          labelExtractor={({ email }) => email}
          onChangeTags={setTags}
          onAddNewTag={add}
          onRef={(handle) => void (field.current = handle)}
          inputProps={{ autoCapitalize: 'none', autoCorrect: false }}
          customStyle={[fieldStyles.box, fieldStyles.around]}
        />
      </ScrollView>
      <FormButtons
        cancelTitle="BACK"
        title="CONFIRM"
        onCancel={onPressBack}
        onPress={() => field.current?.finish() && onPressConfirm(tags)}
      />
    </View>
  );
}

type SuccessSheetProps = {
  cancelledId?: number;
  messageId?: number;
  /** Called when the customer presses "OK", with an HTML text about the ordered message. */
  onBookingCreated: (summary: string) => void;
};

/** Thanks the customer for the message that they ordered instead of the booking. */
export function SuccessSheet({ cancelledId, messageId, onBookingCreated }: SuccessSheetProps) {
  const paragraph = (text: string, style: string) =>
    `<p style="text-align: center; ${style}">${text}</p>`;

  return (
    <View style={stepStyles.step}>
      <Text tag="h2" role="heading" style={stepStyles.title}>
        {get('CONVEY_BOOKING_CREATED')}
      </Text>
      <View style={stepStyles.divider} />
      <Text tag="h3" role="heading" style={stepStyles.title}>
        {get('THANK_YOU_FOR_YOUR_BOOKING')}
      </Text>
      <Text style={stepStyles.text}>
        {get('YOUR_PERSONAL_MESSAGE_WILL_BE_CONVEYED_TO_RECIPIENT')}
      </Text>
      <StrongButton
        noMargin
        title={get('OK')}
        onPress={() =>
          onBookingCreated(
            [
              paragraph(`<b>${get('YOUR_BOOKING_HAS_BEEN_CREATED')}</b>`, 'font-size: 20px'),
              paragraph(get('BOOKING_ID2'), 'font-size: 15px'),
              paragraph(`${messageId}`, 'font-size: 30px'),
              paragraph(get('AS_REQUESTED_MESSAGE', { id: cancelledId }), 'font-size: 15px'),
            ].join(''),
          )
        }
      />
    </View>
  );
}

export const stepStyles = StyleSheet.create({
  step: { paddingTop: 14, paddingHorizontal: 20, paddingBottom: 24, gap: 16 },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.colors.ash },
  buttons: { gap: 10 },
  sideBySide: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'stretch', gap: 10 },
  divider: { height: 1, backgroundColor: theme.colors.grey },
  label: { color: theme.colors.darkGray, fontFamily: theme.fonts.medium },
});

const styles = StyleSheet.create({
  link: { alignSelf: 'center', minHeight: 32, justifyContent: 'center' },
  linkText: {
    color: theme.colors.primary,
    fontFamily: theme.fonts.medium,
    textDecorationLine: 'underline',
  },
  emails: { flexGrow: 0, maxHeight: moderateScale(70) },
  /** With large text, the input needs a line of its own below an e-mail address. */
  higher: { maxHeight: moderateScale(110) },
});
