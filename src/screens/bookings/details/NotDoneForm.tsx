import { useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import {
  createForm,
  FormScrollView,
  Icon,
  LightBoxModal,
  PressArea,
  StrongButton,
  Text,
  TextField,
  useBackKey,
  useDraft,
  useField,
} from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { submitNotDoneConvey } from './actions';

export function useNotDoneReason() {
  const [booking, setBooking] = useState<Booking>();
  const reasonForm = booking && (
    <NotDoneForm booking={booking} onClose={() => setBooking(undefined)} />
  );
  return { askWhyNotConveyed: setBooking, reasonForm };
}

type Props = { booking: Booking; onClose: () => void };

/** Asks the interpreter why they couldn't convey a message. */
export function NotDoneForm({ booking, onClose }: Props) {
  const { form, discard } = useDraft(
    `message not conveyed ${booking.id}`,
    () => createForm<{ text?: string }>({ text: undefined }),
    { isKeptOnBack: true },
  );
  const text = useField(form, (fields) => fields.text);
  const [showsMissing, setShowsMissing] = useState(false);
  const isMissing = showsMissing && text === undefined;
  const send = () => {
    if (text === undefined) return setShowsMissing(true);
    onClose();
    submitNotDoneConvey(booking, text, discard);
  };
  useBackKey(onClose);
  return (
    <LightBoxModal onEscape={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <FormScrollView contentContainerStyle={styles.scrolled}>
          <View style={styles.box}>
            <PressArea accessibilityLabel={get('CLOSE')} onPress={onClose} style={styles.close}>
              <Icon name="close" size={moderateScale(30)} color={theme.colors.secondary} />
            </PressArea>
            <Text role="heading" tag="h2" style={styles.title}>
              {get('EXPLAIN_WHAT_HAPPENED')}
            </Text>
            <TextField
              multiline
              label={get('EXPLAIN_WHAT_HAPPENED')}
              isMissing={isMissing}
              placeholderText={get('WRITE_YOUR_REASONS')}
              value={text}
              onChangeText={(typed) => form.set({ text: typed })}
            />
            <StrongButton title={get('SEND')} isReady={text !== undefined} onPress={send} />
          </View>
        </FormScrollView>
      </KeyboardAvoidingView>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  scrolled: { flexGrow: 1, justifyContent: 'center', padding: 16 },
  box: {
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
    padding: 16,
    gap: 12,
    borderRadius: 14,
    backgroundColor: theme.colors.white,
  },
  close: {
    alignSelf: 'flex-end',
    minWidth: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
