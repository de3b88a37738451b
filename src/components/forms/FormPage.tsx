import { useEffect, useRef, type ComponentProps, type ReactNode } from 'react';
import { StyleSheet, View, type HostInstance, type ScrollViewInstance } from 'react-native';
import { theme } from '@/core/theme';
import { centeredContent } from '../basics/centeredContent';
import { Text } from '../basics/Text';
import { moveFocus } from '../overlays/focus';
import { TextField } from './Field';
import { FormBody } from './FormBody';
import { commitPendingInputs, useField, useIsMissing, type Form } from './form';

type Props<Fields extends object> = {
  form: Form<Fields>;
  /** Called if no required field is missing. */
  onSubmit: () => void;
  renderButtons: (button: { isReady: boolean; onPress: () => void }) => ReactNode;
  /** A message above the fields. Pass a new object to scroll to it again. */
  warning?: { text: string };
  children: ReactNode;
};

/**
 * A form with its submit button. If required fields are missing, the button marks them and scrolls
 * to the first.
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
    const isEarly = form.missingIn(form.get()).length > 0;
    form.setTried(isEarly);
    if (isEarly) scrollToFirstMissing(form, page.current);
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

/** Space above a missing field after the page has scrolled to it. */
const MARGIN = 12;

/** Scrolls to the first missing field, and moves the focus there. */
export const scrollToFirstMissing = <Fields extends object>(
  form: Form<Fields>,
  page: ScrollViewInstance | null,
) => {
  const anchors = form.missingIn(form.get()).flatMap((field) => form.anchors.get(field) ?? []);
  if (!anchors.length) return;
  const first = anchors.reduce((one, other) => (other.y < one.y ? other : one));
  page?.scrollTo({ y: Math.max(0, first.y - MARGIN) });
  moveFocus(first.view);
};

type FieldAnchorProps = {
  form: Pick<Form<never>, 'anchors'>;
  /** The required fields that this view contains. */
  fields?: string[];
  children: ReactNode;
};

/** Stores the position of its fields, so that `FormPage` can scroll to them. */
export const FieldAnchor = ({ form, fields = [], children }: FieldAnchorProps) => {
  const view = useRef<HostInstance>(null);
  return (
    <View
      ref={view}
      onLayout={({ nativeEvent }) => {
        for (const field of fields) form.anchors.set(field, { y: nativeEvent.layout.y, view });
      }}
    >
      {children}
    </View>
  );
};

/** A group of fields with a heading. */
export const FieldGroup = ({
  title,
  children,
  ...anchor
}: FieldAnchorProps & { title?: string }) => (
  <FieldAnchor {...anchor}>
    <View style={styles.group}>
      {!!title && (
        <Text tag="h3" role="heading" style={styles.title}>
          {title}
        </Text>
      )}
      {children}
    </View>
  </FieldAnchor>
);

type TextsOf<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends string | null ? Name : never;
}[keyof Fields] &
  string;

type TypedProps<Fields extends object> = Omit<
  ComponentProps<typeof TextField>,
  'value' | 'isMissing'
> & {
  form: Form<Fields>;
  field: TextsOf<Fields>;
  /** The name of the field in the message that appears if the user types while it is locked. */
  lockedAs?: string;
  /** Whether the return key submits the form. */
  isLast?: boolean;
};

/** A text field of a form. Typing re-renders only this field. */
export function TypedField<Fields extends object>({
  form,
  field,
  lockedAs,
  isWrong,
  isLast,
  ...input
}: TypedProps<Fields>) {
  const text = useField(form, (fields) => fields[field] as string | null);
  const isMissing = useIsMissing(form, field);
  return (
    <TextField
      isMissing={isMissing}
      isWrong={isMissing || isWrong}
      value={text}
      onChangeText={(next) => {
        if (!lockedAs || !form.warnIfLocked(lockedAs))
          form.set({ [field]: next } as Partial<Record<string, string>> as Partial<Fields>);
      }}
      {...(isLast && { returnKeyType: 'go', onSubmitEditing: form.submit })}
      {...input}
    />
  );
}

/** Lets a `Row` use the full width of a group. The row has its own padding. */
export const FullWidth = ({ children }: { children: ReactNode }) => (
  <View style={styles.wide}>{children}</View>
);

const SIDE = 20;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 16 },
  warning: {
    paddingTop: 18,
    paddingHorizontal: SIDE,
    textAlign: 'center',
    color: theme.textColor.danger,
    fontFamily: theme.fonts.medium,
  },
  group: {
    gap: 14,
    paddingHorizontal: SIDE,
    paddingVertical: 18,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  wide: { marginHorizontal: -SIDE },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
