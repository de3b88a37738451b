import { useEffect, useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, type ScrollViewInstance } from 'react-native';
import { Button, SubmitBar, column } from '@/components';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { useField } from '../parts/formRecord';
import { TypeRows } from '../parts/TypeRows';
import { ColleagueRows } from './ColleagueRows';
import { DurationRow } from './DurationRow';
import { ExcludedDates } from './ExcludedDates';
import { isImmediate, missingIn, type OrderFormRecord } from './fields';
import { LanguageRow } from './LanguageRow';
import { Preferences } from './Preferences';
import { SlotRows } from './SlotRows';
import { TimeRows } from './TimeRows';
import type { Submit } from './useSubmit';

type Props = {
  form: OrderFormRecord;
  submit: Submit;
  /** What stands above the fields. */
  children?: ReactNode;
};

/** The fields of an order, as its kind needs them, and the way on. */
export function NormalBooking({ form, submit, children }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const isNow = useField(form, isImmediate);
  const isNew = useField(form, (fields) => !fields.sent);
  const page = useRef<ScrollViewInstance>(null);
  // The next order begins at the top, where those that were added stand.
  useEffect(() => {
    if (isNew) page.current?.scrollTo({ y: 0, animated: false });
  }, [isNew]);
  return (
    <>
      <ScrollView
        ref={page}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.page}
      >
        {children}
        {kind && (
          <>
            {kind === 'colleague' && <ColleagueRows form={form} />}
            <LanguageRow form={form} />
            {isNow ? (
              <DurationRow form={form} />
            ) : (
              <>
                <TypeChoice form={form} />
                <TimeRows form={form} />
                <SlotRows form={form} />
              </>
            )}
            <Preferences form={form} />
            {kind === 'recurring' && <ExcludedDates form={form} />}
          </>
        )}
      </ScrollView>
      {kind && (
        <Buttons
          form={form}
          submit={submit}
          // What has to be filled in stands at the top.
          sayMissing={(way) => {
            submit(way);
            page.current?.scrollTo({ y: 0 });
          }}
        />
      )}
    </>
  );
}

function TypeChoice({ form }: { form: OrderFormRecord }) {
  const type = useField(form, (fields) => fields.type);
  return <TypeRows type={type} onChoose={(chosen) => form.set({ type: chosen })} />;
}

type BarProps = { sayMissing: Submit };

function Buttons({ form, submit, sayMissing }: Omit<Props, 'children'> & BarProps) {
  const isComplete = useField(form, (fields) => missingIn(fields).length === 0);
  const isMultiple = useField(form, (fields) => fields.kind === 'multiple');
  const hasOthers = useStore((state) => state.bookings.localBookings.length > 0);
  const isReady = isComplete || (isMultiple && hasOthers);
  return (
    <SubmitBar isComplete={isReady} sayMissing={sayMissing}>
      {isMultiple && (
        <Button
          round
          noMargin
          title={get('ADD_ANOTHER_BOOKING')}
          size="large"
          outline
          disabled={!isReady}
          onPress={() => (isComplete ? submit : sayMissing)({ isAdd: true })}
        />
      )}
      <Button
        round
        noMargin
        title={get('CREATE_NEW_BOOKING')}
        size="large"
        textColor="light"
        disabled={!isReady}
        onPress={() => submit()}
      />
    </SubmitBar>
  );
}

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 16 },
});
