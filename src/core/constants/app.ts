/** Brands with their own English and Swedish texts. */
export const configs = ['QMAPP', 'OLVENAPP', 'PELMARAPP'] as const;

/** Time zones that an agency can be in, with their offset from UTC in winter, in hours. */
export const winterHours: Record<string, number> = {
  'Europe/London': 0,
  'Europe/Stockholm': 1,
  'Europe/Helsinki': 2,
};

/** Text sizes. `theme.fontSizes` has the same keys in the same order. */
export const FontClass = { xs: 1, s: 2, m: 3, l: 4, xl: 5 } as const;

export const LocationPermissionType = { always: 'always', whenInUse: 'whenInUse' } as const;

export const CalendarEventType = {
  booking: 'EventTypeBooking',
  historic: 'EventTypeHistoric',
  unavilableTime: 'EventTypeUnavailableTime',
  avilableTime: 'EventTypeAvailableTime',
} as const;

export const CertificateRequestType = {
  gdprExportRequest: 'gdpr_export_request',
  certForGovernment: 'certificate_for_goverment_request',
  govtPdf: 'government-pdf',
  certForInsurance: 'certificate_for_insurance_request',
  privatePdf: 'private-pdf',
  workingWithVT: 'working_with_vt_request',
} as const;

export const ExpenseStatus = {
  pending: 'pending',
  approved: 'approved',
  rejected: 'rejected',
} as const;

/**
 * An interpreter's means of transport. In capitals, the value is the translation key of its name.
 */
export const TravelMode = {
  bus: 'transit',
  car: 'driving',
  bicycle: 'bicycling',
  walk: 'walking',
} as const;

/**
 * Breaks during a session, in minutes. `NO_BREAK` is a translation key, the other names are shown
 * as they are.
 */
export const BreakTimeOptions = [
  { value: 0, name: 'NO_BREAK' },
  { value: 30, name: '0 - 30 min' },
  { value: 60, name: '30 - 60 min' },
] as const;

/** The file extensions of documents whose words the server can count. They are case-sensitive. */
export const DOCUMENTS: readonly string[] = [
  '.pdf',
  '.docx',
  '.doc',
  '.ppt',
  '.pptx',
  '.txt',
  '.xls',
  '.xlsx',
  '.csv',
];

export const IMAGES: readonly string[] = ['.JPEG', '.jpg', '.png'];

export const AUDIOS: readonly string[] = ['.mp3', '.m4a', '.flac', '.mp4', '.wav', '.wma', '.aac'];

export const VIDEOS: readonly string[] = [
  '.mp4',
  '.mov',
  '.avi',
  '.wmv',
  '.avchd',
  '.webm',
  '.flv',
];
