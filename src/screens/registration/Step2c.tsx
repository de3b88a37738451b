import {
  ChoiceField,
  FieldGroup,
  FormPage,
  FormTextField,
  QuietButton,
  useCityField,
  useField,
  type LocationRecord,
} from '@/components';
import { Countries } from '@/core/constants/countries';
import { get } from '@/i18n';
import { showMessage } from '@/store/kit';
import { CustomerTypeService } from '@/store/user/customerTypes';
import { UserService } from '@/store/user/service';
import { AutocompleteField } from './AutocompleteField';
import { withCompany, type NamedRecord } from './customer';
import { openChoices, type StepProps } from './customerSteps';
import { FormAddressField, PageButtons, useFormStep } from './formParts';
import { useChoices } from './useChoices';

/**
 * Wait this long before loading the departments of an organisation: while the user types a name, it
 * can match other organisations for a moment.
 */
const DEPARTMENTS_DELAY_MS = 500;

const workplaceFields = ['companyName', 'departmentName'] as const;

/** The customer's workplace, invoice details and address. */
export function Step2c({
  form: registration,
  onNext,
  onBack,
  onLogin,
}: StepProps & { onLogin?: () => void }) {
  const form = useFormStep(registration, (fields) =>
    workplaceFields.filter((name) => !fields[name]),
  );
  const municipalityId = useField(form, (fields) => fields.municipality?.id ?? null);
  const companyId = useField(form, (fields) => fields.companyId);
  const customerType = useField(form, (fields) => fields.customerType);
  const country = useField(form, (fields) => fields.country);
  const [companies, loadCompanies] = useChoices(UserService.getCompanies, municipalityId);
  const [departments, loadDepartments] = useChoices(
    UserService.getDepartments,
    companyId,
    DEPARTMENTS_DELAY_MS,
  );
  const [, loadTypes] = useChoices(CustomerTypeService.public, 0);
  const cityField = useCityField({ address: form.get().address1, city: form.get().city });
  const setAddress = (location: LocationRecord) =>
    form.set({ address1: location.address, city: cityField(location, form.get().city) });

  const chooseType = async () => {
    const types = await loadTypes();
    if (types?.ok)
      openChoices('Verksamhetstyp', types.data, customerType, (chosen) =>
        form.set({ customerType: chosen }),
      );
    else if (types) showMessage('warning', types.failure.message);
  };

  const submit = () => {
    const { companyId, companyName, departmentId, departmentName } = form.get();
    form.set({
      companyName: registeredName(companies, companyId) ?? companyName,
      departmentName: registeredName(departments, departmentId) ?? departmentName,
    });
    onNext();
  };

  return (
    <FormPage
      form={form}
      onSubmit={submit}
      renderButtons={(button) => (
        <>
          <PageButtons title="SAVE" onBack={onBack} {...button} />
          {onLogin && <QuietButton noMargin title={get('LOGIN')} onPress={onLogin} />}
        </>
      )}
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

/** Returns the full name of the chosen record. The user may have typed only a part of it. */
const registeredName = (choices: readonly NamedRecord[], chosen: number | null) =>
  choices.find(({ id }) => id === chosen)?.name;

const countries = Object.entries(Countries).map(([id, name]) => ({ id, name }));
