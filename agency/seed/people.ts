/*
 * Makes the starting accounts: two customers and two interpreters with their login, contact
 * details and role data. seedPeople builds new objects at every call, so changing a person it
 * returned doesn't alter a later set. Two helpers fill in the defaults of the role data, which
 * holds departments and customer types as bare ids that point into reference.ts.
 */
import { CUSTOMER_ROLE_ID, TRANSLATOR_ROLE_ID } from '../settings.ts'

/** A person as the profile shows them; relations the app must ask for by name stand in `relations`. */
export interface Person {
  id: number
  type: string
  username: string
  email: string
  name: string
  phone: string
  mobile: string
  gender: 'male' | 'female'
  dob: string
  password: string
  /**
   * Null for interpreters, as translator_data is for customers. show.ts recognises a customer by
   * this field and not by `type`.
   */
  customer_data: Record<string, any> | null
  translator_data: Record<string, any> | null
  relations: Record<string, any>
  /**
   * showTenants derives one user id per tenant from these: person 102 with [1, 2] is user 102 in
   * the first and 1102 in the second.
   */
  tenants: number[]
}

export const PASSWORD = 'interpret'

/**
 * The id passed in (31, 32) is not the person's id (201, 202), and `conflicts` compares a
 * booking's translator_id with the latter. `more` is spread last so that it overrides a default,
 * as is_employee does below.
 */
const interpreter = (id: number, address: string, city: string, more: object = {}) => ({
  id,
  translator_id: id,
  address,
  address2: '',
  city,
  photo: null,
  schedule_enabled: true,
  is_employee: false,
  availability_switch: true,
  available: false,
  translator_availability: null,
  accept_single_booking_on_conflicted_times: false,
  accept_group_booking_on_conflicted_times: false,
  accept_longer_booking_on_conflicted_times: false,
  accept_physical_booking_on_conflicted_times: false,
  accept_remote_booking_on_conflicted_times: false,
  ...more,
})

/**
 * Department 11 has to exist in reference.ts: through it, showBooking reaches company 21 and then
 * the name of municipality 1480.
 */
const customer = (address: string, more: object = {}) => ({
  address,
  address_2: '',
  photo: null,
  department_id: 11,
  customer_type_id: 1,
  allow_show_invoices: true,
  translator_levels_setting: [],
  ...more,
})

export const seedPeople = (): Person[] => [
  {
    id: 101,
    type: CUSTOMER_ROLE_ID,
    username: 'karin',
    email: 'karin@example.com',
    name: 'Karin Ekström',
    phone: '031-700 10 01',
    mobile: '070-174 06 01',
    gender: 'female',
    dob: '1979-04-12',
    password: PASSWORD,
    customer_data: customer('Karl Johansgatan 27, 414 59 Göteborg'),
    translator_data: null,
    relations: {},
    tenants: [1],
  },
  {
    id: 102,
    type: CUSTOMER_ROLE_ID,
    username: 'mikkel',
    email: 'mikkel@example.com',
    name: 'Mikkel Sørensen',
    phone: '031-700 10 02',
    mobile: '070-174 06 02',
    gender: 'male',
    dob: '1985-09-30',
    password: PASSWORD,
    customer_data: customer('Karl Johansgatan 27, 414 59 Göteborg'),
    translator_data: null,
    relations: {},
    tenants: [1, 2],
  },
  {
    id: 201,
    type: TRANSLATOR_ROLE_ID,
    username: 'samira',
    email: 'samira@example.com',
    name: 'Samira Haddad',
    phone: '',
    mobile: '070-174 06 11',
    gender: 'female',
    dob: '1988-02-03',
    password: PASSWORD,
    customer_data: null,
    translator_data: interpreter(31, 'Linnégatan 42, 413 04 Göteborg', 'Göteborg'),
    relations: {},
    tenants: [1],
  },
  {
    id: 202,
    type: TRANSLATOR_ROLE_ID,
    username: 'yusuf',
    email: 'yusuf@example.com',
    name: 'Yusuf Warsame',
    phone: '',
    mobile: '070-174 06 12',
    gender: 'male',
    dob: '1974-11-21',
    password: PASSWORD,
    customer_data: null,
    translator_data: interpreter(32, 'Drottninggatan 71, 111 36 Stockholm', 'Stockholm', {
      is_employee: true,
    }),
    relations: {},
    tenants: [1],
  },
]
