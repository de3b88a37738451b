import {
  createContext,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
  type ComponentProps,
  type ReactNode,
} from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewInstance } from 'react-native';
import {
  AddressField as KitAddressField,
  ChoiceField as KitChoiceField,
  column,
  QuietButton,
  StrongButton,
  SubmitBar,
  Text,
  TextField as KitTextField,
  useField,
  type Form,
  type LocationRecord,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Page = {
  /** Fields that were looked for when their page was to be left, and aren't right. */
  missing: readonly string[];
  /** How far down the page the fields stand. */
  places: Map<string, number>;
  /** Does what the strong button does. */
  submit: () => void;
};

const PageContext = createContext<Page>({ missing: [], places: new Map(), submit: () => {} });

type FormPageProps<Fields extends object> = {
  form: Form<Fields>;
  missingIn?: (fields: Fields) => readonly string[];
  /** A translation key. */
  title?: string;
  onNext: () => void;
  /** Called at every press, before anything is looked at. */
  onPress?: () => void;
  onBack?: () => void;
  /** The strong button can always be pressed, and then says what is missing. */
  isOpen?: boolean;
  /** What stands in the way, said above the fields; each time by a record of its own. */
  warning?: { text: string };
  onCancel?: () => void;
  children: ReactNode;
};

const nothing = () => [];

/** One page of a form over the buttons that lead on. Whoever presses too early is led to what is missing. */
export function FormPage<Fields extends object>({
  form,
  missingIn = nothing,
  title = 'NEXT',
  onNext,
  onPress,
  onBack,
  isOpen = false,
  warning,
  onCancel,
  children,
}: FormPageProps<Fields>) {
  const scroller = useRef<ScrollViewInstance>(null);
  const [places] = useState(() => new Map<string, number>());
  const [wasTried, setTried] = useState(false);
  const missing = useField(form, (fields) => missingIn(fields).join(' '));
  const isComplete = !missing;

  const press = () => {
    onPress?.();
    setTried(!isComplete);
    if (isComplete) return onNext();
    const tops = missing.split(' ').flatMap((name) => places.get(name) ?? []);
    if (tops.length) scroller.current?.scrollTo({ y: Math.max(0, Math.min(...tops) - 12) });
  };
  const latest = useRef(press);
  useEffect(() => {
    latest.current = press;
  });
  const page = useMemo(
    () => ({
      missing: wasTried ? missing.split(' ') : [],
      places,
      submit: () => latest.current(),
    }),
    [wasTried, missing, places],
  );
  useEffect(() => {
    if (warning) scroller.current?.scrollTo({ y: 0 });
  }, [warning]);

  return (
    <PageContext value={page}>
      <ScrollView
        ref={scroller}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.page}
      >
        {warning && (
          <Text role="alert" style={styles.warning}>
            {warning.text}
          </Text>
        )}
        {children}
      </ScrollView>
      <SubmitBar>
        <View style={styles.buttons}>
          {onBack && <Way title="BACK" onPress={onBack} />}
          {onCancel && <Way title="CANCEL" onPress={onCancel} />}
          <View style={styles.button}>
            <StrongButton
              noMargin
              title={get(title)}
              isWaiting={!isComplete && !isOpen}
              onPress={press}
            />
          </View>
        </View>
      </SubmitBar>
    </PageContext>
  );
}

const Way = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <View style={styles.button}>
    <QuietButton noMargin title={get(title)} onPress={onPress} />
  </View>
);

/** Whether that is to be said beside the field. */
export const useIsMissing = (name: string) => useContext(PageContext).missing.includes(name);

type FieldProps = {
  name: string;
  title: string;
  isRequired?: boolean;
  /** What is wrong with it, where that isn't that it is empty. */
  fault?: string;
  hint?: string | null;
  children: ReactNode;
};

/** Where the page goes when that is missing. */
export function Place({ name, children }: { name: string; children: ReactNode }) {
  const { places } = useContext(PageContext);
  return (
    <View onLayout={({ nativeEvent }) => places.set(name, nativeEvent.layout.y)}>{children}</View>
  );
}

type TextFieldProps = Omit<ComponentProps<typeof KitTextField>, 'isMissing' | 'missingText'> &
  Omit<FieldProps, 'children'> & {
    /** The return key sends the page. */
    isLast?: boolean;
  };

export function TextField({ name, fault, isWrong = false, isLast, ...field }: TextFieldProps) {
  const { submit } = useContext(PageContext);
  // Wrong in another way than its own, it is the page that speaks of it.
  const isMissing = useIsMissing(name);
  return (
    <Place name={name}>
      <KitTextField
        isMissing={isMissing}
        missingText={fault}
        isWrong={isMissing || isWrong}
        placeholderTextColor={isMissing || isWrong ? 'danger' : 'gray'}
        {...(isLast && { returnKeyType: 'go', onSubmitEditing: submit })}
        {...field}
      />
    </Place>
  );
}

type TextsOf<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends string ? Name : never;
}[keyof Fields] &
  string;

type TypedFieldProps<Fields extends object> = Omit<TextFieldProps, 'name' | 'value'> & {
  form: Form<Fields>;
  name: TextsOf<Fields>;
};

/** A text of the form, which redraws nothing else while it is typed. */
export function TypedField<Fields extends object>({
  form,
  name,
  ...field
}: TypedFieldProps<Fields>) {
  const text = useField(form, (fields) => fields[name] as string);
  return (
    <TextField
      name={name}
      value={text}
      onChangeText={(next) => form.set({ [name]: next } as Partial<Fields>)}
      {...field}
    />
  );
}

/** How a password is typed that is to be remembered. */
export const newPassword = {
  secureTextEntry: true,
  autoCapitalize: 'none',
  autoComplete: 'new-password',
  textContentType: 'newPassword',
} as const;

/** A field that opens a list to choose from. */
export const ChoiceField = ({
  name,
  fault,
  ...field
}: Omit<FieldProps, 'children'> & ComponentProps<typeof KitChoiceField>) => (
  <Place name={name}>
    <KitChoiceField isMissing={useIsMissing(name)} missingText={fault} {...field} />
  </Place>
);

type AddressFieldProps = Omit<FieldProps, 'children'> & {
  address: string;
  country?: string;
  onChange: (location: LocationRecord) => void;
};

export function AddressField({
  name,
  fault,
  address,
  country,
  onChange,
  ...field
}: AddressFieldProps) {
  const [known] = useState(address);
  const isMissing = useIsMissing(name);
  return (
    <Place name={name}>
      <KitAddressField
        isMissing={isMissing}
        missingText={fault}
        address={known}
        placeholderTextColor={isMissing ? 'danger' : undefined}
        placesFilter={{ type: 'address', country: country || 'SE' }}
        callbackLocation={onChange}
        {...field}
      />
    </Place>
  );
}

const { fonts, textColor } = theme;

const styles = StyleSheet.create({
  page: { ...column, padding: 20, gap: 16 },
  // As many side by side as there is room for; the last has the rest of its row.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, flexBasis: 130 },
  warning: { textAlign: 'center', color: textColor.danger, fontFamily: fonts.medium },
});
