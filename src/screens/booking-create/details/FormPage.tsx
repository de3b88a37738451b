/*
 * Puts the fields of a form in a scrolling page and its submit bar below. One `submit` serves both
 * the buttons and the bar's `sayMissing`: it either calls `onSubmit` or marks the form as tried
 * and hands over to `showFirst`. `Buttons` is a component of its own because it subscribes to the
 * form, which the page around the fields doesn't.
 */
import { useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, type ScrollViewInstance } from 'react-native';
import { SubmitBar, column } from '@/components';
import { useField } from '../parts/formRecord';
import { finishTyping, type DetailFields, type DetailsForm } from './form';
import { showFirst } from './showFirst';

type Props<Fields extends DetailFields> = {
  form: DetailsForm<Fields>;
  /** Called with nothing missing. */
  onSubmit: () => void;
  /** Draws what the form is for. */
  renderButtons: (button: { disabled: boolean; onPress: () => void }) => ReactNode;
  children: ReactNode;
};

/** The fields of a form over its buttons. Whoever presses too early is led to what is missing. */
export function FormPage<Fields extends DetailFields>({
  form,
  onSubmit,
  renderButtons,
  children,
}: Props<Fields>) {
  const page = useRef<ScrollViewInstance>(null);
  const submit = () => {
    // Has to come before the check, which reads the form as `finishTyping` leaves it. If that
    // answers false, nothing is submitted and the form isn't marked as tried.
    if (!finishTyping(form)) return;
    if (!form.missingIn(form.get()).length) return onSubmit();
    form.set({ wasTried: true } as Partial<Fields>);
    showFirst(form, page.current);
  };
  return (
    <>
      <ScrollView
        ref={page}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.page}
      >
        {children}
      </ScrollView>
      <Buttons form={form} submit={submit} renderButtons={renderButtons} />
    </>
  );
}

type ButtonsProps<Fields extends DetailFields> = Pick<Props<Fields>, 'form' | 'renderButtons'> & {
  submit: () => void;
};

function Buttons<Fields extends DetailFields>({
  form,
  submit,
  renderButtons,
}: ButtonsProps<Fields>) {
  // Selects a boolean, not the list: `missingIn` may build a new array on each call, which would
  // look like a change every time.
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  return (
    <SubmitBar isComplete={isComplete} sayMissing={submit}>
      {renderButtons({ disabled: !isComplete, onPress: submit })}
    </SubmitBar>
  );
}

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 16 },
});
