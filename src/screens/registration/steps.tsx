/*
 * Renders the pages on which a customer enters an e-mail address, picks a customer, sets a
 * password and describes the workplace. The entered data lives in the form that the caller passes
 * in, and `onNext` hands control back when a page is submitted. `useFormStep` adds a function that
 * names the fields still to be filled in or corrected. On the workplace page, the municipality
 * decides which companies are loaded, and the company's id decides which departments. A name and
 * its id are stored side by side, because a name can also be typed freely and then has no id.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  ChoiceField,
  chooseOne,
  FormPage,
  FieldGroup,
  Icon,
  List,
  ListItem,
  PressArea,
  QuietButton,
  Text,
  FormTextField,
  useCityField,
  useField,
  type Form,
  type LocationRecord,
  type Option,
} from '@/components';
import { Countries } from '@/core/constants/countries';
import { isEmailAddress } from '@/core/emailAddress';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { showMessage } from '@/store/kit';
import { CustomerTypeService } from '@/store/user/customerTypes';
import { UserService } from '@/store/user/service';
import { withCompany, withMunicipality, type CustomerFields, type NamedRecord } from './customer';
import { FormAddressField, newPassword, PageButtons } from './fields';
import { useChoices, useFormStep } from './form';

/*
 * The steps of a customer's registration. Their texts are always in Swedish: they are for employees
 * of Swedish authorities and companies.
 */

type StepProps<Fields extends object = CustomerFields> = {
  /**
   * The caller owns the form and decides what comes next. A step only fills in fields and calls
   * `onNext`; it sends nothing itself.
   */
  form: Form<Fields>;
  onNext: () => void;
  onBack?: () => void;
};

/** Opens a list to choose from. A press on the current choice removes it. */
const openChoices = <Choice extends Option>(
  title: string,
  choices: readonly Choice[],
  current: Choice | null,
  onChosen: (choice: Choice | null) => void,
) => chooseOne(choices, current, (choice) => onChosen(choice ?? null), { title, canBeNone: true });

/** Asks for the e-mail address that the link is sent to. */
export function Step1({
  form,
  onNext,
  onLogin,
}: StepProps<{ email: string }> & { onLogin?: () => void }) {
  // Trimmed for the check only, so that spaces around the address don't count against it. The
  // field keeps the text as typed.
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

/** If the e-mail address matches several customers, asks which one the user belongs to. */
export function Step2a({
  form,
  municipalities,
  onNext,
}: StepProps & { municipalities: readonly NamedRecord[] }) {
  const municipality = useField(form, (fields) => fields.municipality);
  // Reads the form when a choice is made, not when the list was opened, so `withMunicipality`
  // starts from the current fields. Null means that the choice was removed.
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

/**
 * Both the check for missing values and the field group use these names, so they stay in step. The
 * phone number isn't among them and can be left empty.
 */
const personFields = ['name', 'password', 'confirmPassword'] as const;

/** Asks for name, phone and password. */
export function Step2b({ form, onNext, onBack }: StepProps) {
  const page = useFormStep(form, (fields) => personFields.filter((name) => !fields[name]));
  const next = () => {
    const { password, confirmPassword } = form.get();
    // The page's own check only finds empty fields, so two different passwords get past it. They
    // are compared exactly: "abc" and "abc " differ, which shows the alert and keeps the user on
    // this page.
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

/** Delay in ms before loading the departments, while the user may still be typing. */
const DEPARTMENTS_DELAY_MS = 500;

/**
 * Only the names are required, not the ids. A workplace that isn't in the suggestions can
 * therefore still be submitted.
 */
const workplaceFields = ['companyName', 'departmentName'] as const;

/** Asks for the workplace, the invoice details and the address. */
export function Step2c({ form: registration, onNext, onBack }: StepProps) {
  const form = useFormStep(registration, (fields) =>
    workplaceFields.filter((name) => !fields[name]),
  );
  // Null makes `useChoices` return an empty list without a request, so nothing is loaded until a
  // municipality is known.
  const municipalityId = useField(form, (fields) => fields.municipality?.id ?? null);
  const companyId = useField(form, (fields) => fields.companyId);
  const customerType = useField(form, (fields) => fields.customerType);
  const country = useField(form, (fields) => fields.country);
  const [companies, loadCompanies] = useChoices(UserService.getCompanies, municipalityId);
  // The company's id can change with each typed letter. Every change restarts the delay, so only
  // an id that stays for 500 ms is loaded by itself. Focusing the department field loads at once.
  const [departments, loadDepartments] = useChoices(
    UserService.getDepartments,
    companyId,
    DEPARTMENTS_DELAY_MS,
  );
  // There is no id to depend on here. It must not be null, though, as that would skip the request;
  // 0 loads the types once when the page opens.
  const [, loadTypes] = useChoices(CustomerTypeService.public, 0);
  const cityField = useCityField();
  // An address can also bring a city, so `cityField` gets both the location and the city entered
  // so far. The second address line below leaves the city alone.
  const setAddress = (location: LocationRecord) =>
    form.set({ address1: location.address, city: cityField(location, form.get().city) });

  const chooseType = async () => {
    // Answers at once if the types are already there, and otherwise tries again. The result is
    // undefined if a newer press has taken over or the page has closed; then neither a list nor a
    // message appears.
    const types = await loadTypes();
    if (types?.ok)
      openChoices('Verksamhetstyp', types.data, customerType, (chosen) =>
        form.set({ customerType: chosen }),
      );
    else if (types) showMessage('warning', types.failure.message);
  };

  // Replaces typed names by the registered ones. With id 7 registered as "Vård Norr", the text
  // "vård n" is saved as "Vård Norr". If the id is null or its list isn't loaded, no record is
  // found and the typed name stays.
  const submit = () => {
    const { companyId, companyName, departmentId, departmentName } = form.get();
    form.set({
      companyName: registeredName(companies, companyId) ?? companyName,
      departmentName: registeredName(departments, departmentId) ?? departmentName,
    });
    // Must come after `form.set`, so that the next step finds the registered names in the form.
    onNext();
  };

  return (
    <FormPage
      form={form}
      onSubmit={submit}
      renderButtons={(button) => <PageButtons title="SAVE" onBack={onBack} {...button} />}
    >
      <FieldGroup form={form} fields={[...workplaceFields]}>
        <AutocompleteField
          form={form}
          name="companyName"
          id="companyId"
          title="Namn på förvaltning/organisation"
          choices={companies}
          onFocus={loadCompanies}
          onChange={(company) => form.set(withCompany(form.get(), company))}
        />
        <AutocompleteField
          form={form}
          name="departmentName"
          id="departmentId"
          title="Namn på enhet"
          choices={departments}
          onFocus={loadDepartments}
          onChange={({ id, name }) => form.set({ departmentId: id, departmentName: name })}
        />
        <ChoiceField
          title="Verksamhetstyp"
          value={customerType?.name}
          onPress={() => void chooseType()}
        />
        <FormTextField form={form} field="costPlace" title="Kostnadsställe" />
        <FormTextField form={form} field="additionalInfo" title="Fakturareferens" />
        <FormAddressField
          form={form}
          field="address1"
          title="Address"
          address={form.get().address1}
          country={country?.id}
          onChange={setAddress}
        />
        <FormAddressField
          form={form}
          field="address2"
          title="Eventuella instruktioner för tolken / adress 2"
          address={form.get().address2}
          country={country?.id}
          onChange={({ address }) => form.set({ address2: address })}
        />
        <FormTextField form={form} field="city" title="Stad" />
        <FormTextField form={form} field="postCode" title="Postnummer" autoComplete="postal-code" />
        <ChoiceField
          title="Land"
          value={country?.name}
          onPress={() =>
            openChoices('Land', countries, country, (chosen) => form.set({ country: chosen }))
          }
        />
      </FieldGroup>
    </FormPage>
  );
}

/**
 * The name of the chosen record on the server. The typed name can be shorter, or differ in case or
 * spaces.
 */
const registeredName = (choices: readonly NamedRecord[], chosen: number | null) =>
  choices.find(({ id }) => id === chosen)?.name;

/**
 * Turns each key and value into an option: `{ a: 'X' }` becomes `{ id: 'a', name: 'X' }`. Used
 * above, but only when the page renders, by which time this constant is set.
 */
const countries = Object.entries(Countries).map(([id, name]) => ({ id, name }));

type AutocompleteFieldProps = {
  form: Form<CustomerFields>;
  /**
   * `name` and `id` must belong together, such as `companyName` with `companyId`. The types don't
   * enforce this.
   */
  name: 'companyName' | 'departmentName';
  id: 'companyId' | 'departmentId';
  title: string;
  choices: readonly NamedRecord[];
  onFocus: () => void;
  onChange: (chosen: { id: number | null; name: string }) => void;
};

/** A text field that suggests existing names. Other names can be typed. */
function AutocompleteField({
  form,
  name,
  id,
  title,
  choices,
  onFocus,
  onChange,
}: AutocompleteFieldProps) {
  const text = useField(form, (fields) => fields[name]);
  const chosen = useField(form, (fields) => fields[id]);
  // Typing opens the suggestions, focus alone doesn't. They stay closed after a choice or a press
  // on the close button until the text field reports a change again.
  const [isOpen, setOpen] = useState(false);
  const typed = text.toLowerCase();
  // Matches any part of a name, ignoring case: "skol" finds "Förskolan". An empty text would match
  // every name, so it gives no suggestions.
  const suggestions =
    isOpen && text ? choices.filter((each) => each.name.toLowerCase().includes(typed)) : [];

  const type = (next: string) => {
    setOpen(true);
    // Unchanged text must not be reported again. While `choices` is still empty, no name would be
    // recognised below and the chosen id would be lost.
    if (next === text) return;
    // Say id 7, "Vård Norr", is chosen. The text " vård n" keeps 7, as it is still part of the
    // name, while "vård x" gives null. With nothing chosen, only the full name "vård norr" selects
    // 7. The check for an empty text is needed because every name includes "", so a cleared field
    // would keep its id.
    const enteredName = next.trim().toLowerCase();
    // Drop the chosen id if the text no longer matches its name.
    const known = choices.find(
      (each) =>
        each.name.toLowerCase() === enteredName ||
        (!!enteredName && each.id === chosen && each.name.toLowerCase().includes(enteredName)),
    );
    onChange({ id: known?.id ?? null, name: next });
  };
  // The list scrolls inside a page that can scroll too, hence `nestedScrollEnabled`. With
  // `keyboardShouldPersistTaps`, the first tap on a suggestion chooses it while the keyboard is
  // open, instead of only closing the keyboard.
  return (
    <View>
      <FormTextField
        isRequired
        form={form}
        field={name}
        title={title}
        onFocus={onFocus}
        onChangeText={type}
        autoComplete="off"
      />
      {suggestions.length > 0 && (
        <View style={styles.suggestions}>
          <PressArea
            accessibilityLabel={get('CLOSE')}
            onPress={() => setOpen(false)}
            style={styles.close}
          >
            <Icon name="close" size={22} color={theme.colors.darkGray} />
          </PressArea>
          <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled">
            <List>
              {suggestions.map((each) => (
                <ListItem
                  key={each.id}
                  title={each.name}
                  titleTag="h4"
                  onPress={() => {
                    // Calls `onChange` directly, since `type` would open the list again.
                    setOpen(false);
                    onChange(each);
                  }}
                  listItemContainerStyle={styles.suggestionRow}
                  listItemTitleStyle={each.id === chosen ? styles.chosen : styles.suggestion}
                  renderRightComponent={() =>
                    each.id === chosen && (
                      <Icon name="checkmark" size={20} color={theme.colors.primary} />
                    )
                  }
                  renderSeparatorComponent={() => <View style={styles.line} />}
                />
              ))}
            </List>
          </ScrollView>
        </View>
      )}
    </View>
  );
}

const { colors, fonts, textColor, borderColors } = theme;

/**
 * With rows of the minimum height, 44 plus a 1 point line, the 248 points inside the border show
 * five rows and about half of the sixth. The right padding of 48 clears the close button's 44.
 */
const styles = StyleSheet.create({
  heading: { color: colors.dusky, fontFamily: fonts.bold },
  note: { color: textColor.dark, fontFamily: fonts.regular },
  // Large cities have hundreds of organisations. The last visible row is cut off, which shows that
  // the list can be scrolled.
  suggestions: {
    maxHeight: 250,
    marginTop: 4,
    borderWidth: 1,
    borderColor: borderColors.medium,
    borderRadius: 10,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  close: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // Leaves space for the close button.
  suggestionRow: { minHeight: 44, paddingLeft: 15, paddingRight: 48 },
  suggestion: { color: colors.dusky },
  chosen: { color: colors.primary, fontFamily: fonts.bold },
  line: { height: 1, backgroundColor: borderColors.light },
});
