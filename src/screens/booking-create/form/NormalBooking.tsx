import { useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewInstance } from 'react-native';
import { Button } from '@/components';
import { PressSurface } from '@/components/PressSurface';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { ColleagueRows } from './ColleagueRows';
import { DurationRow } from './DurationRow';
import { ExcludedDates } from './ExcludedDates';
import { isImmediate, missingIn, type OrderFormRecord } from './fields';
import { LanguageRow } from './LanguageRow';
import { Preferences } from './Preferences';
import { SlotRows } from './SlotRows';
import { TimeRows } from './TimeRows';
import { TypeRows } from './TypeRows';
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
  const page = useRef<ScrollViewInstance>(null);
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
                <TypeRows form={form} />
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
        <SubmitBar
          form={form}
          submit={submit}
          // What has to be filled in stands at the top.
          sayMissing={() => {
            submit();
            page.current?.scrollTo({ y: 0 });
          }}
        />
      )}
    </>
  );
}

type BarProps = { sayMissing: () => void };

/** Stays under the thumb, however long the form. */
function SubmitBar({ form, submit, sayMissing }: Omit<Props, 'children'> & BarProps) {
  const isComplete = useField(form, (fields) => missingIn(fields).length === 0);
  const isMultiple = useField(form, (fields) => fields.kind === 'multiple');
  return (
    // A press on a button that waits for something says what for.
    <PressSurface onPress={isComplete ? undefined : sayMissing} style={styles.bar}>
      <View style={styles.buttons}>
        {isMultiple && (
          <Button
            title={get('ADD_ANOTHER_BOOKING')}
            size="large"
            outline
            disabled={!isComplete}
            onPress={() => submit({ isAdd: true })}
          />
        )}
        <Button
          title={get('CREATE_NEW_BOOKING')}
          size="large"
          textColor="light"
          disabled={!isComplete}
          onPress={() => submit()}
        />
        {/* Browsers keep a press on a disabled button from what lies around it. */}
        {!isComplete && <View style={StyleSheet.absoluteFill} />}
      </View>
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 640, alignSelf: 'center', paddingBottom: 16 },
  bar: {
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: theme.borderColors.light,
    backgroundColor: theme.colors.white,
  },
  buttons: { width: '100%', maxWidth: 640, alignSelf: 'center' },
});
