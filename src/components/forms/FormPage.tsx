import { useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewInstance } from 'react-native';
import { theme } from '@/core/theme';
import { column } from '../basics/column';
import { Text } from '../basics/Text';
import { finishTyping, useField, type Form } from './form';
import { SubmitBar } from './SubmitBar';

/** Somebody has pressed its button already. */
type Tried = { wasTried: boolean };

type Props<Fields extends Tried> = {
  form: Form<Fields>;
  /** Called with nothing missing. */
  onSubmit: () => void;
  /** Draws what the form is for. */
  renderButtons: (button: { isWaiting: boolean; onPress: () => void }) => ReactNode;
  children: ReactNode;
};

/** The fields of a form over its buttons. Whoever presses too early is led to what is missing. */
export function FormPage<Fields extends Tried>({
  form,
  onSubmit,
  renderButtons,
  children,
}: Props<Fields>) {
  const page = useRef<ScrollViewInstance>(null);
  const submit = () => {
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

type ButtonsProps<Fields extends Tried> = Pick<Props<Fields>, 'form' | 'renderButtons'> & {
  submit: () => void;
};

function Buttons<Fields extends Tried>({ form, submit, renderButtons }: ButtonsProps<Fields>) {
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  return <SubmitBar>{renderButtons({ isWaiting: !isComplete, onPress: submit })}</SubmitBar>;
}

/** Room above the field that a page goes to. */
const MARGIN = 12;

/** Goes to the first field that is missing. */
export const showFirst = <Fields extends object>(
  form: Form<Fields>,
  page: ScrollViewInstance | null,
) => {
  const tops = form.missingIn(form.get()).flatMap((field) => form.places.get(field) ?? []);
  if (tops.length) page?.scrollTo({ y: Math.max(0, Math.min(...tops) - MARGIN) });
};

type PlaceProps = {
  form: Pick<Form<never>, 'places'>;
  /** The fields in it that may be missing. */
  holds?: string[];
  children: ReactNode;
};

/** Remembers where its fields stand on the page, for that to go there. */
export const Place = ({ form, holds = [], children }: PlaceProps) => (
  <View
    onLayout={({ nativeEvent }) => {
      for (const field of holds) form.places.set(field, nativeEvent.layout.y);
    }}
  >
    {children}
  </View>
);

/** Fields that belong together. */
export const Group = ({ title, children, ...place }: PlaceProps & { title?: string }) => (
  <Place {...place}>
    <View style={styles.group}>
      {!!title && (
        <Text tag="h3" role="heading" style={styles.title}>
          {title}
        </Text>
      )}
      {children}
    </View>
  </Place>
);

/** A row among them keeps the room at its sides that it has by itself. */
export const Wide = ({ children }: { children: ReactNode }) => (
  <View style={styles.wide}>{children}</View>
);

const SIDE = 20;

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 16 },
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
