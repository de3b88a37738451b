import { type Booking, seedBookings } from './seed/bookings.ts'
import { type Person, seedPeople } from './seed/people.ts'

export interface StoredFile {
  uuid: string
  key: string
  type: string
  /** Null until the file has been uploaded. */
  content: Buffer | null
}

export interface Maintenance {
  // The app must read a switch as a boolean, a number or a text, so a test may set any of them.
  fully_closed: boolean | number | string
  read_only: boolean | number | string
}

/** Everything the agency knows. It lives in memory, and `seed()` begins it anew. */
export interface Data {
  people: Person[]
  /** Access token to the person's id, or "app" for a token of the app itself. */
  tokens: Map<string, number | 'app'>
  /** Token of a mailed password link to the person's id. */
  resets: Map<string, number>
  /** What would have been mailed; a development machine sends no mail. */
  mails: { to: string; subject: string; link?: string }[]
  maintenance: Maintenance
  files: StoredFile[]
  bookings: Booking[]
}

export const seed = (): Data => ({
  people: seedPeople(),
  tokens: new Map(),
  resets: new Map(),
  mails: [],
  maintenance: { fully_closed: false, read_only: false },
  files: [],
  bookings: seedBookings(),
})
