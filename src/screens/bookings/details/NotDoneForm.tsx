import { useCallback, useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import {
  Icon,
  LightBoxModal,
  PressArea,
  StrongButton,
  Text,
  TextField,
  useBackKey,
} from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { submitNotDoneConvey } from './actions';

type Draft = { booking: Booking; text?: string };

/**
 * Asks why a message couldn't be conveyed. An unsent text is kept, and shown again only for the
 * same booking.
 */
export function useNotDoneReason() {
  const [draft, setDraft] = useState<Draft>();
  const [isOpen, setOpen] = useState(false);

  const askReason = useCallback((booking: Booking) => {
    setDraft((before) => (before?.booking.id === booking.id ? before : { booking }));
    setOpen(true);
  }, []);

  const clearDraft = ({ id }: Booking) =>
    setDraft((now) => (now?.booking.id === id ? undefined : now));
  const send = ({ booking, text }: Draft) => {
    setOpen(false);
    submitNotDoneConvey(booking, text, () => clearDraft(booking));
  };

  const reasonForm = isOpen && draft && (
    <NotDoneForm
      text={draft.text}
      onChangeText={(text) => setDraft({ ...draft, text })}
      onClose={() => setOpen(false)}
      onSend={() => send(draft)}
    />
  );
  return { askReason, reasonForm };
}

type Props = {
  text: string | undefined;
  onChangeText: (text: string) => void;
  onClose: () => void;
  onSend: () => void;
};

/** The dialog in which an interpreter explains why they couldn't convey a message. */
export function NotDoneForm({ text, onChangeText, onClose, onSend }: Props) {
  const [wasTried, setTried] = useState(false);
  const isMissing = wasTried && text === undefined;
  useBackKey(onClose);
  return (
    <LightBoxModal onEscape={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <ScrollView contentContainerStyle={styles.scrolled} keyboardShouldPersistTaps="handled">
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
              onChangeText={onChangeText}
            />
            <StrongButton
              title={get('SEND')}
              isReady={text !== undefined}
              onPress={() => (text === undefined ? setTried(true) : onSend())}
            />
          </View>
        </ScrollView>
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
