/**
 * Supplies the lookup tables that other records refer to by numeric id. Companies embed a
 * municipality and departments a company, as the same objects and not as copies, so a change to a
 * municipality shows through in both. The embedding reads array positions while the module loads,
 * which is why municipalities must come before companies, and companies before departments.
 */
export const languages = [
  { id: 1, name: 'Albanska', active: 1, countries: ['AL', 'XK'] },
  { id: 3, name: 'Arabiska', active: 1, countries: ['SY', 'IQ', 'EG', 'MA'] },
  { id: 11, name: 'Dari', active: 1, countries: ['AF'] },
  { id: 15, name: 'Engelska', active: 1, countries: ['GB', 'US'] },
  { id: 40, name: 'Mandarin / Kinesiska', active: 1, countries: ['CN', 'TW'] },
  { id: 49, name: 'Persiska', active: 1, countries: ['IR'] },
  { id: 51, name: 'Polska', active: 1, countries: ['PL'] },
  { id: 66, name: 'Somaliska', active: 1, countries: ['SO', 'DJ'] },
  { id: 72, name: 'Svenska', active: 1, countries: ['SE', 'FI'] },
  { id: 78, name: 'Tigrinja', active: 1, countries: ['ER', 'ET'] },
  { id: 82, name: 'Ukrainska', active: 1, countries: ['UA'] },
  { id: 99, name: 'Latin', active: 0, countries: [] },
];

/**
 * Gives '' for an unknown id. It doesn't look at `active`, so 99 still yields 'Latin'.
 */
export const languageName = (id: number) =>
  languages.find((language) => language.id === id)?.name ?? '';

/**
 * The order counts: the first of these tenants that a person belongs to gets the person's own id
 * in showTenants.
 */
export const tenants = [
  { id: 1, name: 'Vantorel Sweden', locale: 'sv', default_to_language_id: 72 },
  { id: 2, name: 'Vantorel Denmark', locale: 'da', default_to_language_id: 72 },
];

/**
 * Companies pick these rows by position, so new rows belong at the end. One put first would pair
 * municipality_id 1480 with the wrong town.
 */
export const municipalities = [
  { id: 1480, name: 'Göteborg' },
  { id: 180, name: 'Stockholm' },
  { id: 1280, name: 'Malmö' },
  { id: 380, name: 'Uppsala' },
];

/**
 * The lookups in show.ts ignore `enabled`, so a customer of type 5 would still be shown with its
 * name.
 */
export const customerTypes = [
  { id: 1, name: 'Hälso- och sjukvård', enabled: true },
  { id: 2, name: 'Socialtjänst', enabled: true },
  { id: 3, name: 'Skola', enabled: true },
  { id: 4, name: 'Domstol', enabled: true },
  { id: 5, name: 'Gammalt avtal', enabled: false },
];

/**
 * The id and the embedded record must name the same row: 1480 is at position 0, 180 at position 1.
 */
export const companies = [
  { id: 21, name: 'Västra vårdgruppen', municipality_id: 1480, municipality: municipalities[0] },
  { id: 22, name: 'Södermalms skolor', municipality_id: 180, municipality: municipalities[1] },
];

/**
 * showBooking follows company_id, whereas showContact hands on the department with its embedded
 * company, so the two must agree.
 */
export const departments = [
  {
    id: 11,
    name: 'Vårdcentralen Majorna',
    company_id: 21,
    company: companies[0],
    number_settings_status: 'allowed',
    number_settings_number: '010-174 06 00',
  },
  {
    id: 12,
    name: 'Katarina skola',
    company_id: 22,
    company: companies[1],
    number_settings_status: 'denied',
    number_settings_number: '',
  },
];

// The app swaps the third and the fourth, and leaves out "senior" and "deluxe".
export const translatorLevels = [
  { id: 1, code: 'non-certified', name: 'Tolk', visible: true },
  { id: 2, code: 'certified', name: 'Auktoriserad tolk', visible: true },
  { id: 3, code: 'court', name: 'Rättstolk', visible: true },
  { id: 4, code: 'healthcare', name: 'Sjukvårdstolk', visible: true },
  { id: 5, code: 'senior', name: 'Senior', visible: true },
  { id: 6, code: 'trainee', name: 'Under utbildning', visible: false },
];

export const trainings = [
  { id: 1, name: 'Tolketik', enabled: true, badge_url: null },
  { id: 2, name: 'Medicinsk terminologi', enabled: true, badge_url: null },
  { id: 3, name: 'Videotolkning (gammal)', enabled: false, badge_url: null },
];
