import { findById } from '../lists.ts';
import { createLanguages } from './languages.ts';

export const languages = createLanguages();

export const languageName = (id: number) => findById(languages, id)?.name ?? '';

/** The number of interpreters for each language id. The test users aren't included. */
const interpreterCounts: Record<number, number> = {
  1: 80,
  3: 240,
  11: 90,
  15: 130,
  49: 160,
  51: 70,
};

export const estimateInterpreters = (order: Record<string, any>) =>
  Math.round(
    (interpreterCounts[order.from_language_id] ?? 12) /
      (['male', 'female'].includes(order.gender) ? 2 : 1),
  );

export const tenants = [
  { id: 1, name: 'Vantorel Sweden', locale: 'sv', default_to_language_id: 72 },
  { id: 2, name: 'Vantorel Denmark', locale: 'da', default_to_language_id: 72 },
];

export const municipalities = [
  { id: 1480, name: 'Göteborg', asking_price_enabled: true },
  { id: 180, name: 'Stockholm' },
  { id: 1280, name: 'Malmö' },
  { id: 380, name: 'Uppsala' },
];

export const customerTypes = [
  { id: 1, name: 'Hälso- och sjukvård', enabled: true },
  { id: 2, name: 'Socialtjänst', enabled: true },
  { id: 3, name: 'Skola', enabled: true },
  { id: 4, name: 'Domstol', enabled: true },
  { id: 5, name: 'Gammalt avtal', enabled: false },
];

export const companies = [
  { id: 21, name: 'Västra vårdgruppen', municipality_id: 1480, municipality: municipalities[0] },
  { id: 22, name: 'Södermalms skolor', municipality_id: 180, municipality: municipalities[1] },
];

/** The order fields that a customer's contract allows and requires. */
const bookingField = (required: string[]) => ({
  booker_name_enabled: true,
  booker_name_required: required.includes('booker_name'),
  reference_enabled: true,
  reference_required: required.includes('reference'),
  staff_name_enabled: true,
  staff_name_required: required.includes('staff_name'),
  instructions_enabled: true,
  instructions_required: false,
  lma_enabled: required.includes('lma'),
  lma_required: required.includes('lma'),
  additional_field_enabled: required.includes('additional_field'),
  additional_field_required: required.includes('additional_field'),
  additional_field_label: required.includes('additional_field') ? 'Klass' : null,
  additional_field_placeholder: required.includes('additional_field') ? 'Till exempel 4B' : null,
  client_phone_enabled: true,
  encourage_phone_enabled: required.length > 0,
  exceed_travel_time_enabled: true,
  force_phone_enabled: false,
});

export const departments = [
  {
    id: 11,
    name: 'Vårdcentralen Majorna',
    company_id: 21,
    company: companies[0],
    booking_field: bookingField([]),
    disallow_users_view_bookings: false,
    number_settings_status: 'allowed',
    number_settings_number: '031-390 06 30',
  },
  {
    id: 12,
    name: 'Katarina skola',
    company_id: 22,
    company: companies[1],
    booking_field: bookingField(['reference', 'additional_field']),
    disallow_users_view_bookings: true,
    number_settings_status: 'denied',
    number_settings_number: '',
  },
];

export function findOrAddDepartment(names: {
  company: string;
  department: string;
  municipality?: number;
}) {
  let company = companies.find(({ name }) => name === names.company);
  if (!company) {
    const municipality = municipalities.find(({ id }) => id === names.municipality);
    company = {
      id: companies.at(-1)!.id + 1,
      name: names.company,
      municipality_id: municipality?.id ?? 0,
      municipality: municipality ?? { id: 0, name: '' },
    };
    companies.push(company);
  }
  const { id: company_id } = company;
  const known = departments.find(
    (each) => each.name === names.department && each.company_id === company_id,
  );
  if (known) return known;
  const department = {
    ...departments[0],
    id: departments.at(-1)!.id + 1,
    name: names.department,
    company_id,
    company,
  };
  departments.push(department);
  return department;
}

const [knownCompanies, knownDepartments] = [companies.length, departments.length];

export function resetOrganisations() {
  companies.length = knownCompanies;
  departments.length = knownDepartments;
}

// The interpreter levels in the server's order. The app itself lists "certified_in_health" before
// "certified_in_law", and hides "senior".
export const translatorLevels = [
  { id: 1, code: 'non-certified', name: 'Tolk', visible: true },
  { id: 2, code: 'certified', name: 'Auktoriserad tolk', visible: true },
  { id: 3, code: 'certified_in_law', name: 'Rättstolk', visible: true },
  { id: 4, code: 'certified_in_health', name: 'Sjukvårdstolk', visible: true },
  { id: 5, code: 'senior', name: 'Senior', visible: true },
  { id: 6, code: 'trainee', name: 'Under utbildning', visible: false },
];

export const trainings = [
  { id: 1, name: 'Tolketik', enabled: true, badge_url: null },
  { id: 2, name: 'Medicinsk terminologi', enabled: true, badge_url: null },
  { id: 3, name: 'Videotolkning (gammal)', enabled: false, badge_url: null },
];
