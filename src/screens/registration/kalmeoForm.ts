import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { get } from '@/i18n';
import type { PartnerField, User } from '@/store/user/records';

type Option = { id: number | string; name: string };

/**
 * The names of the service and of the experience, not their ids. Empty until the user chooses them.
 */
export type ServiceRow = { service: string; experience: string };
export type Industry = Option & { services: ServiceRow[] };

export const emptyService: ServiceRow = { service: '', experience: '' };

export const emptyApplication = {
  selectedIndustries: [] as Industry[],
  workChoices: [] as Option[],
  /** The user agrees that their profile is sent to the partner company. */
  sharingData: false,
};
export type Application = typeof emptyApplication;

/** Finds a field in the application form of the partner company Kalmeo. */
const findField = (...keys: string[]) =>
  AppStore.getState().user.kalmeoFields.find(({ key }: PartnerField) => keys.includes(key));

const toOptions = (choices: Record<string, string> | null | undefined): Option[] =>
  Object.entries(choices ?? {}).map(([id, name]) => ({ id: id === 'title' ? name : id, name }));

export const industryOptions = () => toOptions(findField('industries')?.choices);

export const availabilityOptions = () =>
  toOptions(findField('custom_availability', 'availability')?.choices);

export const serviceOptions = ({ id }: Industry) =>
  toOptions(findField('services')?.opt_choices?.[id]);

/** Years of experience. Two options share an id, which is harmless: only the name is sent. */
export const experienceOptions = (): Option[] => [
  { id: 0, name: `0 (${get('NO_EXPERIENCE')})` },
  ...Array.from({ length: 10 }, (_, year) => ({ id: year + 1, name: `${year + 1}` })),
  { id: 10, name: '10+ ' },
];

/** Keeps the services that the user has entered for industries that stay selected. */
export const chooseIndustries = (chosen: readonly Option[], previous: readonly Industry[]) =>
  chosen.map(({ id, name }) => ({
    id,
    name,
    services: previous.find((industry) => industry.id === id)?.services ?? [emptyService],
  }));

export const toApplicationRequest = (
  { selectedIndustries, workChoices }: Application,
  { name, email, mobile, gender, translator_data, languages }: User,
) => {
  const [first = '', ...others] = (name ?? '').trim().split(/\s+/);
  return {
    first_name: first,
    last_name: others.join(' ') || '-',
    email,
    address: translator_data?.address,
    mobile,
    is_interpreter: 0,
    is_text_translator: 0,
    is_internal_staff: 1,
    is_devs: 0,
    industries: selectedIndustries.map(({ id }) => id),
    availability: workChoices.map(({ id }) => id),
    gdpr: 1,
    services: Object.fromEntries(selectedIndustries.map(({ id, services }) => [id, services])),
    languages: [
      ...new Set(
        ((languages ?? []) as { language_id: number }[])
          .filter(hasFields)
          .map((each) => each.language_id),
      ),
    ],
    has_driving_license: 1,
    city: translator_data?.city,
    gender,
  };
};
