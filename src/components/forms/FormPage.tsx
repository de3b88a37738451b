import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, type ScrollViewInstance } from 'react-native';
import { theme } from '@/core/theme';
import { centeredContent } from '../basics/centeredContent';
import { Text } from '../basics/Text';
import { scrollToFirstMissing } from './FieldAnchor';
import { GROUP_PADDING } from './FieldGroup';
import { commitPendingInputs, useField, type Form } from './form';
import { FormBody } from './FormBody';

type Props<Fields extends object> = {
  form: Form<Fields>;
  onSubmit: () => void;
  renderButtons: (button: { isReady: boolean; onPress: () => void }) => ReactNode;
  /** Shown above the fields. Pass a new object to scroll to the message again. */
  warning?: { text: string };
  children: ReactNode;
};

/**
 * A form with its submit button. If required fields are missing, the button marks them and scrolls
 * to the first one.
 */
export function FormPage<Fields extends object>({
  form,
  onSubmit,
  renderButtons,
  warning,
  children,
}: Props<Fields>) {
  const page = useRef<ScrollViewInstance>(null);
  const submit = () => {
    if (!commitPendingInputs(form)) return;
    const hasMissing = form.missingIn(form.get()).length > 0;
    form.setShowsMissing(hasMissing);
    if (hasMissing) scrollToFirstMissing(form, page.current);
    else onSubmit();
  };
  useEffect(() => form.setSubmitHandler(submit));
  useEffect(() => {
    if (warning) page.current?.scrollTo({ y: 0 });
  }, [warning]);
  return (
    <FormBody
      ref={page}
      style={styles.page}
      buttons={<Buttons form={form} submit={submit} renderButtons={renderButtons} />}
    >
      {warning && (
        <Text role="alert" style={styles.warning}>
          {warning.text}
        </Text>
      )}
      {children}
    </FormBody>
  );
}

type ButtonsProps<Fields extends object> = Pick<Props<Fields>, 'form' | 'renderButtons'> & {
  submit: () => void;
};

function Buttons<Fields extends object>({ form, submit, renderButtons }: ButtonsProps<Fields>) {
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  return renderButtons({ isReady: isComplete, onPress: submit });
}

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 16 },
  warning: {
    paddingTop: 18,
    paddingHorizontal: GROUP_PADDING,
    textAlign: 'center',
    color: theme.textColor.danger,
    fontFamily: theme.fonts.medium,
  },
});
