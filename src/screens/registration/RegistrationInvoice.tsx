import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  CheckBox,
  ChoiceField,
  FormPage,
  FieldGroup,
  Logo,
  PressArea,
  SceneFrame,
  SinglePicker,
  Spinner,
  Text,
  FormTextField,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { isEmailAddress } from '@/core/emailAddress';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { canSignIn } from '@/store/session/tokens';
import { CustomerTypeService, type CustomerType } from '@/store/user/customerTypes';
import { UserService } from '@/store/user/service';
import { FormAddressField, newPassword, PageButtons, useFormStep } from './formParts';
import { leaveForm, usePersistedForm, type PersistedForm } from './persistedForm';
import { useChoices } from './useChoices';
import { useFormSubmit } from './useFormSubmit';

/** A customer type as an option of `SinglePicker`. */
type TypeOption = CustomerType & { label: string; value: number };

const emptyFields = {
  step: 1,
  name: '',
  companyName: '',
  /** The organisation number, despite the name. */
  dob: '',
  address: '',
  email: '',
  telephone: '',
  password: '',
  confirmPassword: '',
  customerType: null as TypeOption | null,
  hasAgreed: false,
};
type Fields = typeof emptyFields;

const toRequest = (fields: Fields) => ({
  name: fields.name,
  company_name: fields.companyName,
  organization_number: fields.dob,
  booking_address: fields.address,
  phone: fields.telephone,
  email: fields.email.trim(),
  password: fields.password,
  password_confirmation: fields.confirmPassword,
  invoice_type: 'email',
  authorized: fields.hasAgreed,
  ...(fields.customerType && { customer_type: fields.customerType.id }),
  city: '',
  town: '',
});

const MIN_LENGTH = 2;
/** The delay in ms before the success message, so that the spinner has closed. */
const SUCCESS_DELAY_MS = 1000;

const tooShort = <Name extends keyof Fields>(fields: Fields, names: readonly Name[]) =>
  names.filter((name) => String(fields[name]).length < MIN_LENGTH);

/** Registers a customer who pays by invoice. */
export function RegistrationInvoice() {
  const form = usePersistedForm({
    scene: 'registrationInvoice',
    defaults: emptyFields,
    unsavedFields: ['password', 'confirmPassword'],
  });
  const back = () => (form?.get().step === 2 ? goTo(form, 1) : leaveForm());
  return (
    <SceneFrame title="REGISTER" hideUrgentInfoBox hideChatBar onPressedBack={back}>
      {form && <Steps form={form} />}
    </SceneFrame>
  );
}

function Steps({ form }: { form: PersistedForm<Fields> }) {
  const step = useField(form, (fields) => fields.step);
  const [types, loadTypes] = useChoices(CustomerTypeService.getAll, 0);
  const [warning, setWarning] = useState<Warning>();
  const { isSending, send } = useFormSubmit();

  const submit = () => {
    const fields = form.get();
    if (fields.password !== fields.confirmPassword)
      return setWarning({ text: get('ERROR_PASSWORD_CONFIRMATION'), isAboutPasswords: true });
    if (!fields.hasAgreed) return setWarning({ text: get('ERROR_DIDNT_AGGREE_ON_TERMS') });
    const customer = toRequest(fields);
    void send(() => UserService.register(customer), {
      wasSaved: () => canSignIn(customer.email, customer.password),
      request: customer,
      onDone() {
        form.forget();
        setTimeout(
          () =>
            showAlert(get('APP_NAME'), get('SUCCESS_REGISTRATION'), [
              { text: get('OK'), onPress: () => Router.open('login') },
            ]),
          SUCCESS_DELAY_MS,
        );
      },
      onFailure: ({ message }) => setWarning(message ? { text: message } : undefined),
    });
  };

  const page = { form, warning, onPress: () => setWarning(undefined) };
  return (
    <>
      {step === 1 ? (
        <Organisation {...page} />
      ) : (
        <Account {...page} types={types} onOpenTypes={loadTypes} onSubmit={submit} />
      )}
      <Spinner visible={isSending} />
    </>
  );
}

type Warning = { text: string; isAboutPasswords?: boolean };

type FieldProps = { form: Form<Fields> };

type PageProps = FieldProps & {
  /**
   * The error of the last attempt. It can be about a field on either page of the form, so both
   * pages show it.
   */
  warning?: Warning;
  /** Called at every press on the button, even if fields are missing. */
  onPress: () => void;
};

const goTo = (form: Form<Fields>, step: number) => form.set({ step });

function Organisation({ form, warning, ...callbacks }: PageProps) {
  const page = useFormStep(form, (fields) =>
    tooShort(fields, ['name', 'companyName', 'dob', 'address']),
  );
  return (
    <FormPage
      form={page}
      warning={warning}
      onSubmit={() => goTo(form, 2)}
      renderButtons={({ onPress, isReady }) => (
        <PageButtons
          isReady={isReady}
          onPress={() => {
            callbacks.onPress();
            onPress();
          }}
          onCancel={leaveForm}
        />
      )}
    >
      <FieldGroup form={page} fields={['name', 'companyName', 'dob', 'address']}>
        <Heading />
        <FormTextField
          isRequired
          form={page}
          field="name"
          title={get('NAME')}
          autoComplete="name"
        />
        <FormTextField
          isRequired
          form={page}
          field="companyName"
          title={get('COMPANY_NAME')}
          autoComplete="organization"
        />
        <FormTextField isRequired form={page} field="dob" title={get('DOB')} />
        <FormAddressField
          isRequired
          form={page}
          field="address"
          title={get('ADDRESS')}
          address={form.get().address}
          onChange={({ address }) => form.set({ address })}
        />
      </FieldGroup>
    </FormPage>
  );
}

type AccountProps = PageProps & {
  types: readonly CustomerType[];
  onOpenTypes: () => void;
  onSubmit: () => void;
};

function Account({ form, types, onOpenTypes, warning, ...callbacks }: AccountProps) {
  // The customer type is only required if the list of types could be loaded.
  const needsType = useRef(false);
  useEffect(() => {
    needsType.current = types.length > 0;
  }, [types]);
  const page = useFormStep(form, (fields) => [
    ...(isEmailAddress(fields.email.trim()) ? [] : ['email']),
    ...tooShort(fields, ['telephone', 'password', 'confirmPassword']),
    ...(fields.customerType || !needsType.current ? [] : ['customerType']),
  ]);
  return (
    <FormPage
      form={page}
      warning={warning}
      onSubmit={callbacks.onSubmit}
      renderButtons={({ onPress, isReady }) => (
        <PageButtons
          isReady={isReady}
          onPress={() => {
            callbacks.onPress();
            onPress();
          }}
          onBack={() => goTo(form, 1)}
          onCancel={leaveForm}
        />
      )}
    >
      <FieldGroup form={page} fields={['email', 'telephone', 'password', 'confirmPassword']}>
        <Heading />
        <EmailField form={page} />
        <FormTextField
          isRequired
          form={page}
          field="telephone"
          title={get('TELEPHONE')}
          keyboardType="phone-pad"
          autoComplete="tel"
        />
        <FormTextField
          isRequired
          form={page}
          field="password"
          title={get('PASSWORD')}
          isWrong={warning?.isAboutPasswords}
          {...newPassword}
        />
        <FormTextField
          isRequired
          form={page}
          field="confirmPassword"
          title={get('CONFIRM_PASSWORD')}
          isWrong={warning?.isAboutPasswords}
          {...newPassword}
        />
      </FieldGroup>
      <FieldGroup form={page} fields={['customerType']}>
        <TypeField form={page} types={types} onOpen={onOpenTypes} />
        <Agreement form={page} />
      </FieldGroup>
    </FormPage>
  );
}

const Heading = () => (
  <View style={styles.heading}>
    <Logo color="primary" width={40} height={40} />
    <Text tag="h2" role="heading" style={styles.title}>
      {get('REGISTRATION')}
    </Text>
  </View>
);

function EmailField({ form }: FieldProps) {
  const isTyped = useField(form, ({ email }) => !!email);
  return (
    <FormTextField
      isRequired
      form={form}
      field="email"
      title={get('EMAIL')}
      missingText={isTyped ? get('INVALID_EMAIL_ADDRESS') : undefined}
      keyboardType="email-address"
      autoCapitalize="none"
      autoComplete="email"
    />
  );
}

type TypeFieldProps = FieldProps & {
  types: readonly CustomerType[];
  onOpen: () => void;
};

function TypeField({ form, types, onOpen }: TypeFieldProps) {
  const chosen = useField(form, (fields) => fields.customerType);
  const isMissing = useIsMissing(form, 'customerType');
  const [isOpen, setOpen] = useState(false);
  const options = types.map((type) => ({ ...type, label: type.name, value: type.id }));
  return (
    <>
      <ChoiceField
        isRequired={types.length > 0}
        isMissing={isMissing}
        title={get('CUSTOMER_TYPE')}
        value={chosen?.label}
        placeholder="Select Customer Type"
        onPress={() => {
          onOpen();
          setOpen(true);
        }}
      />
      <SinglePicker
        visible={isOpen}
        title={get('CUSTOMER_TYPE')}
        options={options}
        initialValue={chosen ?? {}}
        animationType="fade"
        callbackSelectedValue={(type) => {
          setOpen(false);
          if (type?.id) form.set({ customerType: type });
        }}
        callbackCancel={() => setOpen(false)}
      />
    </>
  );
}

function Agreement({ form }: FieldProps) {
  const hasAgreed = useField(form, (fields) => fields.hasAgreed);
  return (
    <View style={styles.agreement}>
      <PressArea
        role="link"
        accessibilityLabel={get('VT_AGREE')}
        onPress={() => Router.open('termsAndCondition')}
        style={styles.terms}
      >
        <Text style={styles.link}>{get('VT_AGREE')}</Text>
      </PressArea>
      <CheckBox
        isChecked={hasAgreed}
        accessibilityLabel={get('VT_AGREE')}
        onClick={() => form.set({ hasAgreed: !hasAgreed })}
        style={styles.box}
      />
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  agreement: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  terms: { flex: 1, minHeight: 44, justifyContent: 'center' },
  link: { color: colors.primary, fontFamily: fonts.medium, textDecorationLine: 'underline' },
  box: { minWidth: 44, minHeight: 44, justifyContent: 'flex-end' },
});
