import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, View, type ScrollViewInstance } from 'react-native';
import {
  Button,
  centeredContent,
  FormBody,
  scrollToFirstMissing,
  StrongButton,
  useField,
} from '@/components';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { DurationRow, LanguageRow } from '../parts/OrderRows';
import { TypeRows } from '../parts/TypeRows';
import { AlternativeTimeRows } from './AlternativeTimeRows';
import { ColleagueRows } from './ColleagueRows';
import { ExcludedDates } from './ExcludedDates';
import { isImmediate, type NewOrderForm } from './newOrder';
import { Preferences } from './Preferences';
import { TimeRows } from './TimeRows';
import type { Submit } from './useOrder';

type Props = {
  form: NewOrderForm;
  submit: Submit;
  tabs?: ReactNode;
  children?: ReactNode;
};

/** The fields and buttons for the selected kind of order. */
export function NormalBooking({ form, submit, tabs, children }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const isNow = useField(form, isImmediate);
  const page = useRef<ScrollViewInstance>(null);
  // When the form for another order opens, scroll to the top: the orders that were already
  // collected are listed there.
  useEffect(() => page.current?.scrollTo({ y: 0, animated: false }), [form]);
  const submitAndScroll: Submit = (options) => {
    submit(options);
    scrollToFirstMissing(form, page.current);
  };
  return (
    <FormBody
      ref={page}
      tabs={tabs}
      style={styles.page}
      buttons={kind && <Buttons form={form} submit={submit} showMissing={submitAndScroll} />}
    >
      {children}
      {kind && (
        <>
          {kind === 'colleague' && <ColleagueRows form={form} />}
          <LanguageRow form={form} />
          {isNow ? (
            <DurationRow form={form} title="HOW_LONG" />
          ) : (
            <>
              <TypeRows form={form} />
              <TimeRows form={form} />
              <AlternativeTimeRows form={form} />
            </>
          )}
          <Preferences form={form} />
          {kind === 'recurring' && (
            <ExcludedDates form={form} onCalendar={(y) => page.current?.scrollTo({ y })} />
          )}
        </>
      )}
    </FormBody>
  );
}

type ButtonsProps = Pick<Props, 'form' | 'submit'> & {
  /**
   * Called instead of `submit` while required fields are empty: marks them, and scrolls to the
   * first.
   */
  showMissing: Submit;
};

function Buttons({ form, submit, showMissing }: ButtonsProps) {
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  const isMultiple = useField(form, (fields) => fields.kind === 'multiple');
  const hasCollected = useStore((state) => state.bookings.localBookings.length > 0);
  const isChecking = useStore((state) => state.bookings.loading);
  const isReady = isComplete || (isMultiple && hasCollected);
  return (
    /*
     * The confirmation has buttons of the same or a similar name. Until it opens, scripts and screen
     * readers shouldn't find these.
     */
    <View aria-hidden={isChecking} style={styles.buttons}>
      {isMultiple && (
        <Button
          round
          noMargin
          title={get('ADD_ANOTHER_BOOKING')}
          size="large"
          outline
          isReady={isReady}
          onPress={() => (isComplete ? submit : showMissing)({ isAdd: true })}
        />
      )}
      <StrongButton
        noMargin
        title={get('CREATE_NEW_BOOKING')}
        isReady={isReady}
        onPress={() => (isReady ? submit : showMissing)()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 16 },
  buttons: { gap: 8 },
});
