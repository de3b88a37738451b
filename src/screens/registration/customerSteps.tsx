import { StyleSheet } from 'react-native';
import {
  ChoiceField,
  chooseOne,
  FormPage,
  FieldGroup,
  QuietButton,
  Text,
  FormTextField,
  useField,
  type Form,
  type Option,
} from '@/components';
import { isEmailAddress } from '@/core/emailAddress';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { withMunicipality, type CustomerFields, type NamedRecord } from './customer';
import { newPassword, PageButtons, useFormStep } from './formParts';

/* The steps of a customer's registration. They are always in Swedish, for Swedish organisations. */

export type StepProps<Fields extends object = CustomerFields> = {
  form: Form<Fields>;
  onNext: () => void;
  onBack?: () => void;
};

/** Opens a list of choices. A press on the selected choice deselects it. */
export const openChoices = <Choice extends Option>(
  title: string,
  choices: readonly Choice[],
  current: Choice | null,
  onChosen: (choice: Choice | null) => void,
) => chooseOne(choices, current, (choice) => onChosen(choice ?? null), { title, canBeNone: true });

/** Asks for the e-mail address. The server sends a link to it, which opens the rest of the form. */
export function Step1({
  form,
  onNext,
  onLogin,
}: StepProps<{ email: string }> & { onLogin?: () => void }) {
  const page = useFormStep(form, ({ email }) => (isEmailAddress(email.trim()) ? [] : ['email']));
  return (
    <FormPage
      form={page}
      onSubmit={onNext}
      renderButtons={(button) => (
        <>
          <PageButtons {...button} />
          {onLogin && <QuietButton noMargin title={get('LOGIN')} onPress={onLogin} />}
        </>
      )}
    >
      <FieldGroup form={page} fields={['email']}>
        <Text tag="h2" role="heading" style={styles.heading}>
          Jag arbetar inom offentlig sektor eller i ett privat företag
        </Text>
        <FormTextField
          form={page}
          field="email"
          title="Vänligen skriv in din e-postadress"
          missingText={get('INVALID_EMAIL_ADDRESS')}
          keyboardType="email-address"
          autoCapitalize="none"
          autoComplete="email"
          isLast
        />
        <Text style={styles.note}>
          Du kommer att få ett mail med instruktioner för att avsluta din registrering.
        </Text>
      </FieldGroup>
    </FormPage>
  );
}

/** Asks for the municipality, if the e-mail address matches several customers. */
export function Step2a({
  form,
  municipalities,
  onNext,
}: StepProps & { municipalities: readonly NamedRecord[] }) {
  const municipality = useField(form, (fields) => fields.municipality);
  const take = (chosen: NamedRecord | null) => form.set(withMunicipality(form.get(), chosen));
  return (
    <FormPage form={form} onSubmit={onNext} renderButtons={PageButtons}>
      <FieldGroup form={form}>
        <ChoiceField
          title="Din e-postadress matchar med flera kunder. Vänligen välj vilken kund du vill registrera dig hos:"
          value={municipality?.name}
          placeholder="Välj din enhet"
          onPress={() => openChoices('Municipalities', municipalities, municipality, take)}
        />
      </FieldGroup>
    </FormPage>
  );
}

const personFields = ['name', 'password', 'confirmPassword'] as const;

/** Asks for name, phone and password. */
export function Step2b({ form, onNext, onBack }: StepProps) {
  const page = useFormStep(form, (fields) => personFields.filter((name) => !fields[name]));
  const next = () => {
    const { password, confirmPassword } = form.get();
    if (password === confirmPassword) onNext();
    else showAlert(get('APP_NAME'), get('ERROR_PASSWORD_CONFIRMATION'), [{ text: get('OK') }]);
  };
  return (
    <FormPage
      form={page}
      onSubmit={next}
      renderButtons={(button) => <PageButtons onBack={onBack} {...button} />}
    >
      <FieldGroup form={page} fields={[...personFields]}>
        <FormTextField
          isRequired
          form={page}
          field="name"
          title="Namn"
          placeholderText="Du måste ange namn"
          autoComplete="name"
        />
        <FormTextField
          form={page}
          field="phone"
          title="Telefon"
          keyboardType="phone-pad"
          autoComplete="tel"
        />
        <FormTextField
          isRequired
          form={page}
          field="password"
          title="Lösenord"
          placeholderText="Du måste välja lösenord"
          {...newPassword}
        />
        <FormTextField
          isRequired
          form={page}
          field="confirmPassword"
          title="Bekräfta lösenordet"
          placeholderText="Lösenordet måste matcha det du valt ovan"
          isLast
          {...newPassword}
        />
      </FieldGroup>
    </FormPage>
  );
}

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  heading: { color: colors.dusky, fontFamily: fonts.bold },
  note: { color: textColor.dark, fontFamily: fonts.regular },
});
